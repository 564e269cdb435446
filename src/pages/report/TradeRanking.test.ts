/*
 * Checks what the two ranking pages ask of the service and which figures they derive from its
 * answers. A fake service sorts the queries of an opened page into those of the ranking and those
 * of the list; each test then calls the page's own methods and compares the recorded queries or
 * the resulting values. Both pages run through the same cases because they share TradeRanking but
 * differ in sort directions, in the base of their shares and in what clearing restores.
 */
import { expect, test, vi } from 'vitest'
import type { Row } from '@/base/BasePage'
import { openedPage } from '@/core/openedPage'
import type { ReportQuery } from '@/services/analyzeService'
import { fakeService, settled } from '@/services/fakeService'
import { CustomerRanking } from './customerranking'
import { SaleRanking } from './saleranking'
import type { TradeRanking } from './TradeRanking'

/**
 * These sums answer every query, whatever rows come with them, so 900 is the base of a share even
 * when the rows add up to 200.
 */
const totals = { number: 3, qty: 7, totalmoney: 900, salemoney: 900, profit: '**' }

/** The page with its queries; those of the ranking ask for all rows, or for a tree. */
async function opened(Page: new () => TradeRanking, params: Record<string, string>, datasource: Row[] = []) {
  const sent: { ranking: ReportQuery[], list: ReportQuery[] } = { ranking: [], list: [] }
  fakeService(({ data }) => {
    const { pagerow, displaytype } = data.reportparam
    sent[pagerow === '' || displaytype ? 'ranking' : 'list'].push(data)
    return { datasource, rowcount: 40, sumdatasource: totals }
  })
  const page = openedPage(Page, params)
  // The answers arrive asynchronously; without this wait a test would read the page before its
  // rows and totals are there.
  await settled()
  return { page, sent }
}

// Columns: page, opening parameters, title, report id, order of the ranking, order of the list.
// Staff have no measures, so getParam returns before it prepares a ranking, and their order is
// undefined.
test.each([
  [SaleRanking, {}, '销售-商品分析', 'sale_sta_gid', 'salediscountmoney desc', 'totalmoney desc'],
  [SaleRanking, { pagename: 'buygoods', actionType: '1' }, '采购-商品分析', 'buy_sta_gid', 'qty desc', 'totalmoney desc'],
  [CustomerRanking, {}, '客户分析', 'sale_sta_did', 'totalmoney desc', 'totalmoney desc'],
  [CustomerRanking, { pagename: 'supplier' }, '供应商分析', 'buy_sta_did', 'totalmoney desc', 'totalmoney desc'],
  [CustomerRanking, { pagename: 'staff' }, '职员分析', 'sale_sta_cid', undefined, 'salemoney desc'],
])('%o opened with %o asks for ranking and list of the same days', async (Page, params, title, pageid, ranked, listed) => {
  const { page, sent } = await opened(Page, { ...params, begindate: '2025-12-30', enddate: '2026-01-02' })
  expect([page.title, page.ranked]).toEqual([title, Boolean(ranked)])
  const conditionparam = { pageid, begindate: '2025-12-30', enddate: '2026-01-02', showtree: false }
  // toMatchObject also compares the length of arrays, so this fails if the page asks for the list
  // twice. The empty array below likewise demands that no ranking query went out.
  expect(sent.list).toMatchObject([{ conditionparam, reportparam: { orders: listed, pagerow: 20 } }])
  expect(sent.ranking).toMatchObject(ranked ? [{ conditionparam, reportparam: { orders: ranked } }] : [])
})

test('after a change of the figure, products keep their direction and suppliers begin with the highest', async () => {
  for (const [Page, orders] of [[SaleRanking, 'qty asc'], [CustomerRanking, 'qty desc']] as const) {
    const { page, sent } = await opened(Page, { pagename: Page === SaleRanking ? 'buygoods' : 'supplier' })
    page.onSortChange('sortR')
    page.clickDataTab(1)
    // Opening asks for 'totalmoney desc' and the sort change turns it to 'asc'. Choosing the
    // second figure keeps 'asc' for products, while CustomerRanking sets 'desc' first.
    expect(sent.ranking.map(({ reportparam }) => reportparam.orders)).toEqual(['totalmoney desc', 'totalmoney asc', orders])
  }
})

test('bars show shares of the ranked products, but of all sales for customers; a hidden profit is not shown as 0', async () => {
  const rows = [{ salediscountmoney: 150, totalmoney: 150 }, { salediscountmoney: 50, totalmoney: 50 }]
  for (const [Page, share] of [[SaleRanking, 75], [CustomerRanking, 16.67]] as const) {
    const { page } = await opened(Page, {}, rows)
    // For products 150 is divided by the 150 + 50 of the ranked rows, which gives 75; for
    // customers by the total of 900, which gives 16.67.
    expect(page.rankShare(page.ranking.rows[0]!)).toBe(share)
    expect(page.totalsOf(page.kind.totals, page)).toEqual({ 笔数: 3, 数量: '7', 金额: '￥900', 毛利: '￥**' })
  }
})

const dealer = { did: 9, fullname: '老王五金', tnode: '0000100009' }
const categories = { parentid: '3,4', parentfullname: '锁具,灯具', parenttnode: '00003,00004', allinData: [{ nodeid: 3 }] }

test.each([
  [SaleRanking, 'buygoods', { sid: '2', billtypes: '', dfullname: '', gnames: '' }, { pnode: '00000', billtypes: '' }],
  [CustomerRanking, 'supplier', { sid: '2', billtypes: '-1', dfullname: '老王五金', gnames: '锁具,灯具' }, { billtypes: '-1' }],
])('the drawer of %o narrows the list alone and keeps its order, and "重置" clears all choices', async (Page, pagename, confirmed, cleared) => {
  const { page, sent } = await opened(Page, { pagename })
  // The mocked selector picks at once: it runs the callback and the field mapping that the page
  // passed, so the real code of choose fills the conditions.
  const openSelector = vi.spyOn(page, 'openSelector').mockImplementation((kind, _data, chosen, target, mapping) =>
    page.execCallbackAndMapping(chosen, target, mapping, (kind === 'supplier' ? dealer : categories) as never))
  page.onSortChange('sortS')
  page.openDrawer()
  page.choose('supplier')
  page.choose('goods')
  page.filter.sid = '2'
  page.onFilterConfirm()
  // A category choice fills gid and gnode with comma-separated lists and leaves pnode empty. The
  // cases differ in the names: the product page sends them empty, the supplier page sends them
  // along.
  const narrowed = { did: 9, dnode: '0000100009', gid: '3,4', gnode: '00003,00004', gfullname: '锁具,灯具', pnode: '', cid: '', ...confirmed }
  // The first tap on the quantity sorts products from the highest and suppliers from the lowest,
  // and confirming the drawer must not reset that order.
  expect(sent.list.at(-1)).toMatchObject({ conditionparam: narrowed, reportparam: { orders: Page === SaleRanking ? 'qty desc' : 'qty asc' } })
  // The one ranking query is that of the opening; neither sorting the list nor confirming the
  // drawer adds another.
  expect([page.filtered, page.drawerShow, sent.ranking.length]).toEqual([true, false, 1])
  page.choose('goods')
  // The second argument of openSelector carries the tree kept from the first choice, so earlier
  // ticks show again.
  expect(openSelector.mock.lastCall![1]).toMatchObject({ allinData: categories.allinData })

  page.onFilterClear()
  // Clearing asks for the list anew. The product page goes back to pnode '00000' and empty
  // billtypes, the supplier page to billtypes '-1'.
  expect(sent.list.at(-1)!.conditionparam).toMatchObject({ did: '', dnode: '', gid: '', gnode: '', sid: '', ...cleared })
  expect([page.filtered, page.chosen.gnames, page.chosen.dfullname]).toEqual([false, '', ''])
})
