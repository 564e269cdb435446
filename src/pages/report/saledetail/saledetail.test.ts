import { expect, test, vi } from 'vitest'
import type { ListQuery } from '@/base/ListStore'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import { BuyReportHistory } from '../buyreporthistory/buyreporthistory'
import { SaleDetail } from './saledetail'

const all = { gid: '', did: 7, sid: '-1' }

/** An opener's record decides what is listed, and the first query already asks for it. */
test.each([
  [SaleDetail, { type: 'goods', brandid: 0, gid: 5 }, '商品销售明细', { pageid: 'sale_detail', brandid: '', gid: 5 }],
  [SaleDetail, { type: 'goods', brandid: 12 }, '商品销售明细', { pageid: 'sale_detail', brandid: '12' }],
  [SaleDetail, { type: 'bill', begindate: '2026-01-02' }, '销售经营明细', { pageid: 'sale_history', begindate: '2026-01-02' }],
  [BuyReportHistory, {}, '采购明细', { pageid: 'buy_history', did: '' }],
  [BuyReportHistory, { ...all, type: 2 }, '供应商采购明细', { pageid: 'buy_detail', ...all }],
  [BuyReportHistory, { ...all, type: '2' }, '采购明细', { pageid: 'buy_detail' }],
])('%o opened with %o is called %s', (Page, params, title, conditions) => {
  const post = vi.spyOn(request, 'post').mockReturnValue(new Promise(() => {}))
  const page = new Page()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  expect(page.title).toBe(title)
  expect((post.mock.lastCall![1] as ListQuery).conditionparam).toMatchObject(conditions)
})

test.each([
  [{ type: 'goods', sid: '2', cid: 3 }, { sid: '2', cid: '3', sinoutid: '' }],
  [{ type: 'bill', sid: '2,4' }, { sinoutid: '2,4', cid: '' }],
  [{ type: 'bill', sid: '-1' }, { sinoutid: '', cid: '' }],
])('stores and clerks of an opener with %o are still asked for after "确认"', (params, conditions) => {
  const post = vi.spyOn(request, 'post').mockReturnValue(new Promise(() => {}))
  const page = new SaleDetail()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  page.onFilterConfirm()
  expect((post.mock.lastCall![1] as ListQuery).conditionparam).toMatchObject(conditions)
})

test('the root of the goods classes alone means all goods, and keeps its name in the drawer', () => {
  const page = new SaleDetail()
  page.onGidChanged({ parentid: 1, parenttnode: '00000', parentfullname: '全部商品' })
  expect(page.conditionparam).toMatchObject({ gid: '', gnode: '', gfullname: '', pnode: '00000', gnames: '全部商品' })
})
