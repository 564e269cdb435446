/*
 * Tests the report base class through small derived reports: queries, grouping, sorting, the
 * filter drawer, printing, bill links and percentages. The fake service answers each query with
 * the next entry of `days`, so a test fills `days` before it triggers the queries. `sent` reads
 * what the latest query asked for. `days` and `calls` start afresh before each test, while the
 * printing mocks are shared by the whole run.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Row } from '@/base/BasePage'
import { openedPage } from '@/core/openedPage'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { ReportBase } from './ReportBase'

/**
 * Vitest moves `vi.mock` above the imports, so the mocks that its factory uses are created in
 * `vi.hoisted`, which runs just as early.
 */
const printing = vi.hoisted(() => ({ printDocument: vi.fn(), getReportPrintStructure: vi.fn() }))
vi.mock('@/base/loadPrinting', () => ({ loadPrinting: async () => printing }))

class Report extends ReportBase {
  override pageId = 'sale_history'
  /**
   * The blanks are there to be trimmed: `getSortPattern` makes 'billdate asc' of this once the
   * direction is reversed.
   */
  override sortFields = [' billdate ']
  override groupEnable = true
  override dateRangeType = 'thisMonth'
}

/** The days of the rows that each answer brings, the next answer first. */
let days: string[][]
let calls: Call[]
const sent = () => calls.at(-1)!.data

async function opened(params: object = {}) {
  const page = openedPage(Report, params)
  await settled()
  return page
}

beforeEach(() => {
  days = []
  // When `days` has run out, the answer has no `datasource`. The report then counts 0 rows and
  // drops the totals, although the answer still carries 45 and 3.
  calls = fakeService(() => ({ datasource: days.shift()?.map(billdate => ({ billdate })), rowcount: 45, sumdatasource: { qty: 3 } }))
})

test('each day has one heading, also where its rows go on with the next page', async () => {
  // One entry for each answer: the first page, the second page, and the list after its order is
  // reversed.
  days = [['2026-12-25 18:00:00', '2026-12-25 09:00:00'], ['2026-12-25', '2026-12-24'], ['2026-12-25']]
  const page = await opened()
  page.onReachBottom()
  await settled()
  expect(page.datasource).toHaveLength(4)
  // The two times on the 25th count as one day. The second page begins with the 25th again, which
  // is compared with the last row on display and gets no heading; the 24th gets one.
  expect(page.datasource.map(row => row._isGroupFirst)).toEqual([true, false, false, true])
  expect(page).toMatchObject({ rowCount: 45, summary: { qty: 3 } })

  page.onSortFlagsChange()
  await settled()
  expect(page.datasource.map(row => row._isGroupFirst)).toEqual([true])
  page.doQuery()
  await settled()
  expect(page).toMatchObject({ rowCount: 0, summary: {}, empty: true })
})

test('a report asks for its own period unless the opener passes another, and for its own order from the second query on', async () => {
  const page = await opened({ begindate: '2024-01-01' })
  expect(sent()).toMatchObject({
    conditionparam: { pageid: 'sale_history', begindate: '2024-01-01', enddate: page.defaultEndDate },
    reportparam: { orders: '', pagerow: 20, pagenumber: 0 },
  })
  page.onSortFlagsChange()
  expect(sent()).toMatchObject({ reportparam: { orders: 'billdate asc' } })
})

// 'money' is lit as 'desc' from the start, so its taps give 'asc' and then 'desc' in both cases.
// 'qty' isn't the sorting column when it is tapped, so it takes `firstSort`.
test.each([
  ['asc', ['money', 'money', 'qty'], ['taxedmoney asc', 'taxedmoney desc', 'qty asc']],
  ['desc', ['money', 'money', 'qty'], ['taxedmoney asc', 'taxedmoney desc', 'qty desc']],
] as const)('headings sort the rows, at first "%s", and the order stays for later queries', async (firstSort, taps, orders) => {
  class Sorted extends Report {
    override sorts = { money: { text: '金额', field: 'taxedmoney', lit: 'desc' as const }, qty: { text: '数量', field: 'qty' } }
    override readonly firstSort = firstSort
  }
  const page = new Sorted()
  page.onLoad({})
  expect([page.sortOf('money'), page.sortOf('qty')]).toEqual(['desc', undefined])
  expect(taps.map((name) => {
    page.onSortChange(name)
    return sent().reportparam.orders
  })).toEqual(orders)
  expect([page.sortOf('money'), page.sortOf('qty')]).toEqual([undefined, firstSort])
  // In a report with `sorts`, `getSortPattern` returns the stored order and doesn't build one from
  // `sortFields`, so a later query repeats the last choice.
  page.onFilterConfirm()
  expect(sent().reportparam.orders).toBe(orders[2])
})

test('choices in `filter` become conditions with "确认", and "重置" keeps the period where the report says so', async () => {
  class Filtered extends Report {
    override filter: Row = this.getDefaultFilter()
    override readonly resetKeepsRest = true
    override getDefaultFilter() { return { cid: '-1' } }
    override getDefaultConditionParam() { return { did: '' } }
  }
  const page = new Filtered()
  page.onLoad({})
  Object.assign(page.conditionparam, { did: 7, begindate: '2026-01-01' })
  page.filter.cid = '3'
  // A query that doesn't come from the drawer skips `takeFilter`, so the '3' stays in `filter` for
  // now.
  page.doQuery()
  expect(sent().conditionparam.cid).toBeUndefined()
  page.onFilterConfirm()
  expect(sent().conditionparam).toMatchObject({ did: 7, cid: '3' })
  // The defaults name only `did`. They are merged into the conditions, so `begindate` outlasts the
  // reset.
  page.onFilterClear()
  expect(page.filter.cid).toBe('-1')
  expect(sent().conditionparam).toMatchObject({ did: '', begindate: '2026-01-01' })
})

test('what is printed is what shows: all rows, with the conditions and totals that belong to them', async () => {
  days = [['2026-12-25'], ['2026-12-24']]
  const page = await opened({ begindate: '2026-12-01' })
  page.onReachBottom()
  await settled()
  // No query follows this change, so the rows on display still belong to the period from
  // 2026-12-01, and that is what the printout must name.
  page.conditionparam.begindate = '2026-11-01'
  await page.printing.printClick(2201)
  const { data, structure } = printing.printDocument.mock.lastCall![1]
  // The period changes while the print page is open.
  page.doQuery()
  // The callback runs only after a new query has begun. It must still pass on the totals and
  // conditions that were taken when printing started.
  structure({})
  expect(data).toMatchObject({ header: { begindate: '2026-12-01', qty: 3 }, list: [{ billdate: '2026-12-25' }, { billdate: '2026-12-24' }] })
  expect(printing.getReportPrintStructure.mock.lastCall!.slice(1))
    .toMatchObject([{ qty: 3 }, { conditionparam: { begindate: '2026-12-01' }, reportparam: { pagenumber: 0 } }])

  // The new query has no answer yet and the list holds no rows, so `run` shows a message and the
  // number of printouts stays at one.
  await page.printing.printClick(2201)
  expect(printing.printDocument).toHaveBeenCalledOnce()
})

test('a bill opens on the page of its type, given as number or text; an unknown type opens none', async () => {
  const page = new Report()
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.openBillByBillTypeAndId('604', 12)
  page.openBillByBillTypeAndId(999, 12)
  expect(openView).toHaveBeenCalledExactlyOnceWith('saleorderdraft', { billid: 12, backFrom: true })
})

// 1 of 3 is rounded from 33.333 to 33.33. A total of 0, '0' or '' gives 0 before anything is
// divided, a missing value counts as 100, and a text that is no number ends as 0 through `|| 0`.
test.each([[1, 3, 33.33], [2, 3, 66.67], [1, 8, 12.5], [5, 0, 0], [undefined, 5, 100], ['5', '0', 0], [5, '', 0], ['无', 5, 0], ['1', '8', 12.5]])('the share of %s in %s is %s %%', (value, total, share) => {
  expect(new Report().getPercent(value, total)).toBe(share)
})
