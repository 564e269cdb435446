import { type GoodsUnit, unitRateOf } from '@/core/bills/BillLine'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { BillType } from '@/core/bills/BillType'
import { ApiResult } from '@/services/ApiResult'
import { goodsService } from '@/services/goodsService'
import { firstPage } from '@/services/paging'
import { readPhrase } from './spokenPhrase'

/** A product with a record for each of its units and variants. */
interface FoundGoods extends GoodsSearchRow { skus?: GoodsSearchRow[] }

const reportparam = firstPage({ pagerow: 12 })

const conditionparam = {
  showtree: false, root: '00000', onlyshowscoped: false, sid: 0, did: '', billtype: BillType.Sale, needextends: true,
  nodeals: false, showqty: true, showsku: true, searchserial: false, shownegativecheck: false, shownegative: true,
  showrecursive: false, inoutflag: 1, stockid: 0, pagetype: 'erp', showstopstatus: '2', getmultqty: false,
  // Only the records of units and variants say how much each unit holds.
  getsku: true,
  spec: '', pattern: '', origin: '', brand: 0, brandfullname: '', searchkey2: '', packageName: '', showunsalable: false,
  sfullname: '', dfullname: '', enddate: '', begindate: '', dateRangeValue: 'lastThreeMonths', showline: true,
}

/** Searches for the spoken characters in their order. The product's name may have others between them. */
async function search(name: string): Promise<FoundGoods[]> {
  const searchkey = [...name].join(' ')
  const { data } = await goodsService.getSelectorGoodsList<FoundGoods>({ reportparam, conditionparam: { ...conditionparam, searchkey } })
  return data.datasource ?? []
}

/** The row that goes into the bill, with the rate of the spoken unit. */
function chosen(goods: FoundGoods, mqty: number, unit?: GoodsUnit): GoodsSearchRow {
  const { skus = [], ...row } = goods
  const uid = unit?.uid ?? goods.uid
  const [sku, another] = skus.filter(record => record.uid === uid)
  if (another) throw new ApiResult('error', `“${goods.fullname}”有多种规格，请在商品列表中选择`)
  if (!unit) return { ...row, ...sku, mqty }
  const unitrate = unitRateOf(unit) ?? sku?.unitrate
  if (!unitrate) throw new ApiResult('error', `“${goods.fullname}”的单位“${unit.unitname}”没有换算率`)
  return { ...row, ...sku, uid, uname: unit.unitname, ufullname: unit.unitname, unitrate, mqty }
}

export const FillBillWithVoice = {
  /** Finds the product that the operator named, with quantity and unit. Rejects with a message for the operator. */
  async FillListWithVoice(text: string): Promise<GoodsSearchRow[]> {
    let several = false
    let unknownUnit = ''
    for (const { name, mqty, unit } of readPhrase(text)) {
      const [goods, another] = await search(name)
      several ||= Boolean(another)
      if (!goods || another) continue
      const entry = goods.unitlist?.find(({ unitname }) => unitname === unit)
      if (entry || !unit || unit === goods.uname) return [chosen(goods, mqty, entry)]
      unknownUnit ||= `“${goods.fullname}”没有单位“${unit}”`
    }
    if (unknownUnit) throw new ApiResult('error', unknownUnit)
    throw new ApiResult('error', several ? `有多个商品符合“${text}”，请说出完整名称` : `未找到商品，输入语音为：${text}`)
  },
}
