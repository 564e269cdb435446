/*
 * Opens two list pages with the parameters an opener would pass and compares the conditions of the
 * last query sent to the fake service. One test confirms the drawer as well, to see that the
 * opener's stores and staff survive it. The last test hands a category choice straight to its
 * handler, without a service.
 */
import { expect, test } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { fakeService } from '@/services/fakeService'
import { BuyReportHistory } from '../buyreporthistory/buyreporthistory'
import { SaleDetail } from './saledetail'

/**
 * Serves both as parameters and as expected conditions, so did 7 and sid '-1' have to arrive
 * unchanged.
 */
const all = { gid: '', did: 7, sid: '-1' }

/** The opener's parameters decide what is listed, from the first query on. */
test.each([
  [SaleDetail, { type: 'goods', brandid: 0, gid: 5 }, '商品销售明细', { pageid: 'sale_detail', brandid: '', gid: 5 }],
  [SaleDetail, { type: 'goods', brandid: 12 }, '商品销售明细', { pageid: 'sale_detail', brandid: '12' }],
  [SaleDetail, { type: 'bill', begindate: '2026-01-02' }, '销售经营明细', { pageid: 'sale_history', begindate: '2026-01-02' }],
  [BuyReportHistory, {}, '采购明细', { pageid: 'buy_history', did: '' }],
  [BuyReportHistory, { ...all, type: 2 }, '供应商采购明细', { pageid: 'buy_detail', ...all }],
  [BuyReportHistory, { ...all, type: '2' }, '采购明细', { pageid: 'buy_detail' }],
])('%o opened with %o is called %s', (Page, params, title, conditions) => {
  const calls = fakeService()
  const page = openedPage<BuyReportHistory | SaleDetail>(Page, params)
  expect(page.title).toBe(title)
  // Compares just the conditions named in the table; the query may hold others.
  expect(calls.at(-1)!.data.conditionparam).toMatchObject(conditions)
})

// For whole bills the stores '2,4' have to move to sinoutid, and '-1' has to end as an empty text.
test.each([
  [{ type: 'goods', sid: '2', cid: 3 }, { sid: '2', cid: '3', sinoutid: '' }],
  [{ type: 'bill', sid: '2,4' }, { sinoutid: '2,4', cid: '' }],
  [{ type: 'bill', sid: '-1' }, { sinoutid: '', cid: '' }],
])('stores and staff of an opener that passes %o still count after "确认"', (params, conditions) => {
  const calls = fakeService()
  const page = openedPage(SaleDetail, params)
  page.onFilterConfirm()
  expect(calls.at(-1)!.data.conditionparam).toMatchObject(conditions)
})

test('the top of the tree of product categories means all products, and its name shows in the drawer', () => {
  const page = new SaleDetail()
  page.onGidChanged({ parentid: 1, parenttnode: '00000', parentfullname: '全部商品' })
  expect(page.conditionparam).toMatchObject({ gid: '', gnode: '', gfullname: '', pnode: '00000', gnames: '全部商品' })
})
