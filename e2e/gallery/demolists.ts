/*
 * Serves made-up bills to the gallery's lists by replacing Request.post as soon as the module is
 * loaded. The ending of the method name decides whether a page of the 1000 rows, an empty list or
 * an error comes back, and the list classes pick one by their target.
 */
import { ReportBase } from '@/pages/report/ReportBase'
import type { ListQuery } from '@/base/ListStore'
import { ApiResult } from '@/services/ApiResult'
import { Request } from '@/services/request'

const TOTAL = 1000
const PREFIX = 'gallery.'
let calls = 0

const dealers = ['义乌小商品城三区永兴文具批发部', '李记粮油', '城南便民超市', '华联百货有限责任公司第二分店']

function bill(index: number) {
  // 45 bills share a day: rows 0 to 44 fall on the 25th, row 45 on the 24th and row 999 on the
  // 3rd.
  const day = 25 - Math.floor(index / 45)
  const paid = index % 3 === 0
  return {
    billid: index + 1,
    billcode: `XS-20261225-${String(TOTAL - index).padStart(5, '0')}`,
    billdate: `2026-12-${String(Math.max(day, 1)).padStart(2, '0')}`,
    dfullname: dealers[index % dealers.length]!,
    qty: index * 7 % 90 + 1,
    taxedmoney: (index * 1371 % 90000 + 50) / 10,
    jremain: paid ? 0 : 128.5,
    ifsettledtext: paid ? '收款完成' : '未收款',
    _isGroupFirst: false,
  }
}

export type Bill = ReturnType<typeof bill>

/** Methods whose names begin with PREFIX are answered here, all others by the service. */
const send = Request.post
Request.post = async function <T>(this: typeof Request, method: string, ...rest: unknown[]) {
  if (!method.startsWith(PREFIX)) return send.apply(this, [method, ...rest as []]) as ReturnType<typeof send<T>>
  const { reportparam: { pagenumber, pagerow } } = rest[0] as ListQuery
  await new Promise(resolve => setTimeout(resolve, 50))
  // Only calls of the failing method are counted, over the whole module: the first succeeds, the
  // second fails, the third succeeds.
  if (method.endsWith('failing') && ++calls % 2 === 0) throw new ApiResult('error', '网络错误')
  const total = method.endsWith('empty') ? 0 : TOTAL
  const from = pagenumber * pagerow
  // Pages count from 0, so page 2 with 5 rows holds rows 10 to 14. Past the end the length is 0 or
  // less, which gives an empty array.
  const rows = Array.from({ length: Math.min(pagerow, total - from) }, (_, index) => bill(from + index))
  return { type: 'normal', reqid: '', msg: '', data: { datasource: rows, rowcount: total } as T }
}

export class BillList extends ReportBase<Bill> {
  override target = 'gallery.bills'
  override groupEnable = true
}

export class EmptyList extends BillList {
  override target = 'gallery.empty'
  override pullDownRefresh = true
}

export class FailingList extends BillList {
  override target = 'gallery.failing'
  override reportparam = { pagerow: 5 }
}
