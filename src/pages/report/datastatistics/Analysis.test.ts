/*
 * Checks the analysis pages for sales and purchases, where each tab keeps its own rows and
 * conditions. The tests hold back the answers of a fake service and release them in an order of
 * their choice, which shows how late answers, changed days and stored changes affect a tab. They
 * also check that tapping a row opens its bills with the conditions under which the row was
 * counted.
 */
import { expect, test, vi } from 'vitest'
import { fakeService } from '@/services/fakeService'
import { Request } from '@/services/request'
import type { Analysis } from './Analysis'
import { DataBuyAnalyze } from './databuyanalyze'
import { DataSaleAnalyze } from './datasaleanalyze'

/** The page with its queries, which the test answers. */
function opened(Page: typeof DataSaleAnalyze | typeof DataBuyAnalyze, params: Record<string, string> = {}) {
  const asked = fakeService()
  const page: Analysis = new Page()
  // Loading sends the first query, so asked[0] belongs to the tab on which the page opens.
  page.onLoad(params)
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  return { page, asked, openView }
}

test('figures show only with the days that they were asked for, also those of another tab', async () => {
  const { page, asked } = opened(DataSaleAnalyze)
  page.tabClick(1)
  // The brand tab gets its rows while the page still has its initial days, which matters when the
  // test comes back to it below.
  await asked[1]!.answer({ datasource: [{ brandid: 7 }] })
  page.tabClick(0)
  vi.spyOn(page, 'openPickerDateRange').mockImplementation((_, choose) => { (choose as (days: object) => void)({ start: '2025-12-30', end: '2026-01-02' }) })
  page.chooseDays()
  expect(asked.at(-1)!.data.conditionparam).toMatchObject({ pageid: 'sale_sta_gid', begindate: '2025-12-30', enddate: '2026-01-02' })
  await asked.at(-1)!.answer({ datasource: [{ gid: 2 }] })
  // The answer to the first query comes after that to the newer one and must not replace its rows:
  // gid 2 stays.
  await asked[0]!.answer({ datasource: [{ gid: 1 }] })
  expect([page.tab.list.rows, page.olderDays]).toEqual([[{ gid: 2 }], ''])

  const queries = asked.length
  page.tabClick(1)
  expect(asked).toHaveLength(queries)
  // Returning to the brand tab sends no query, so its rows are still those of the initial days;
  // olderDays names that period, which starts on the first of a month.
  expect(page.olderDays).toMatch(/^\d{4}-\d\d-01 ~ /)
  page.search()
  // A search drops the outdated rows at once, before any answer has come.
  expect(page.tab.list).toMatchObject({ rows: [], state: 'loading' })
})

const days = { begindate: '2026-01-01', enddate: '2026-01-31' }
const narrowed = { sid: '2', billtypes: '602', cid: '-1' }

// Columns: name, page, tab index, tapped row, view and the parameters it must receive. For
// purchases the type is a number, since BuyReportHistory ignores the texts "1" and "2". A
// customer's or supplier's own did of 9 wins over the 8 of the chosen category, and for staff sid
// and billtypes go out empty although the tab has both set.
test.each([
  ['a product', DataSaleAnalyze, 0, { gid: 5 }, 'saledetail', { type: 'goods', gid: 5, did: 8, dnode: '0000100008', ...narrowed }],
  ['a brand', DataSaleAnalyze, 1, { brandid: 3 }, 'saledetail', { type: 'goods', brandid: 3, did: 8, dnode: '0000100008', ...narrowed }],
  ['a customer, whatever their category', DataSaleAnalyze, 2, { did: 9, dnode: '00001000080001' }, 'saledetail', { type: 'bill', did: 9, dnode: '00001000080001', ...narrowed }],
  ['a member of staff', DataSaleAnalyze, 3, { cid: 4 }, 'saledetail', { type: 'bill', cid: 4, sid: '', billtypes: '' }],
  ['a product from a category of suppliers', DataBuyAnalyze, 0, { gid: 5, gnode: '00003' }, 'buyreporthistory', { type: 1, gid: 5, gnode: '00003', did: 8, dnode: '0000100008', ...narrowed }],
  ['a supplier', DataBuyAnalyze, 1, { did: 9, dnode: '00002' }, 'buyreporthistory', { type: 2, did: 9, dnode: '00002', ...narrowed }],
])('the bills behind %s are those that its figures count', async (_, Page, type, row, view, expected) => {
  const { page, asked, openView } = opened(Page, { type: String(type) })
  vi.spyOn(page, 'openSelector').mockImplementation((_kind, _data, chosen, target, mapping) =>
    page.execCallbackAndMapping(chosen, target, mapping, { parentid: 8, parenttnode: '0000100008', parentfullname: '批发' }))
  page.startdate = days.begindate
  page.enddate = days.enddate
  // cid keeps the value that the tab started with, so only the other two conditions are narrowed.
  Object.assign(page.tab.conditionparam, { ...narrowed, cid: page.tab.conditionparam.cid })
  // Product categories are skipped here; choosing one of the others puts did 8 and its dnode into
  // the conditions.
  for (const row of page.tab.plan.categories ?? []) if (row.bastype !== 'goods') page.chooseCategory(row)
  page.openSearch()
  await asked.at(-1)!.answer({ datasource: [row] })
  // Cleared but not confirmed: the rows still answer the choices from before.
  page.clear()
  page.onClickMenu(row)
  // objectContaining lets the page pass further parameters; only the listed ones are checked.
  expect(openView).toHaveBeenCalledExactlyOnceWith(view, expect.objectContaining({ ...days, ...expected }))
})

test('the top of the tree of product categories means all products, and its name shows in the drawer', () => {
  const { page } = opened(DataSaleAnalyze)
  vi.spyOn(page, 'openSelector').mockImplementation((_kind, _data, chosen, target, mapping) =>
    page.execCallbackAndMapping(chosen, target, mapping, { parentid: 1, parenttnode: '00000', parentfullname: '全部商品' }))
  page.chooseCategory(page.tab.plan.categories![0]!)
  // The node '00000' is turned into empty conditions, which exclude nothing, while gnames keeps
  // the name for display.
  expect(page.tab.conditionparam).toMatchObject({ pnode: '', gnode: '', parid: '', gnames: '全部商品' })
})

test('once something was stored, each tab asks anew when it shows; before that none does', async () => {
  const { page, asked } = opened(DataSaleAnalyze)
  await asked[0]!.answer({ datasource: [{ gid: 1 }] })
  page.tabClick(1)
  await asked[1]!.answer({ datasource: [{ brandid: 7 }] })
  page.onShow()
  // Showing the page again sends nothing as long as the count of changes is the same: two queries
  // from the two tabs.
  expect(asked).toHaveLength(2)
  Request.changes++
  page.onShow()
  // The tab on display asks at once, the hidden one only when tabClick brings it up.
  expect(asked.at(-1)!.data.conditionparam.pageid).toBe('sale_brand_gid')
  page.tabClick(0)
  // The first two queries are those of the opening and of the first visit to the brand tab, so
  // slice(2) leaves the repeated ones.
  expect(asked.slice(2).map(({ data }) => data.conditionparam.pageid)).toEqual(['sale_brand_gid', 'sale_sta_gid'])
})
