import { beforeEach, expect, test, vi } from 'vitest'
import type { Row } from '@/base/BasePage'
import { PageParamStore } from '@/core/PageParamStore'
import type { ListQuery } from '@/base/ListStore'
import request from '@/services/request'
import { ReportBase } from './ReportBase'

const printing = vi.hoisted(() => ({ printDocument: vi.fn(), getReportPrintStructure: vi.fn() }))
vi.mock('@/base/loadPrinting', () => ({ loadPrinting: async () => printing }))

class Report extends ReportBase {
  override pageId = 'sale_history'
  override sortFields = [' billdate ']
  override groupEnable = true
  override dateRangeType = 'thisMonth'
}

let days: string[][]
const sent = () => vi.mocked(request.post).mock.lastCall![1] as ListQuery

async function opened(params: object = {}) {
  const page = new Report()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  await vi.waitFor(() => expect(page.liststore.state).toBe('loaded'))
  return page
}

beforeEach(() => {
  days = []
  vi.spyOn(request, 'post').mockImplementation(async () => {
    const datasource = days.shift()?.map(billdate => ({ billdate }))
    return { type: 'normal', reqid: '', msg: '', data: { datasource, rowcount: 45, sumdatasource: { qty: 3 } } as never }
  })
})

test('heads each day once, also one that goes on over a page', async () => {
  days = [['2026-12-25 18:00:00', '2026-12-25 09:00:00'], ['2026-12-25', '2026-12-24'], ['2026-12-25']]
  const page = await opened()
  page.onReachBottom()
  await vi.waitFor(() => expect(page.datasource).toHaveLength(4))
  expect(page.datasource.map(row => row._isGroupFirst)).toEqual([true, false, false, true])
  expect(page).toMatchObject({ rowCount: 45, summary: { qty: 3 } })

  page.onSortFlagsChange()
  await vi.waitFor(() => expect(page.datasource.map(row => row._isGroupFirst)).toEqual([true]))
  page.doQuery()
  await vi.waitFor(() => expect(page).toMatchObject({ rowCount: 0, summary: {}, empty: true }))
})

test('asks for its period unless the opener wants another, and for its order from the second query on', async () => {
  const page = await opened({ begindate: '2024-01-01' })
  expect(sent()).toMatchObject({
    conditionparam: { pageid: 'sale_history', begindate: '2024-01-01', enddate: page.defaultEndDate },
    reportparam: { orders: '', pagerow: 20, pagenumber: 0 },
  })
  page.onSortFlagsChange()
  expect(sent()).toMatchObject({ reportparam: { orders: 'billdate asc' } })
})

test.each([
  ['asc', ['money', 'money', 'qty'], ['taxedmoney asc', 'taxedmoney desc', 'qty asc']],
  ['desc', ['money', 'money', 'qty'], ['taxedmoney asc', 'taxedmoney desc', 'qty desc']],
] as const)('headings sort, from "%s", and the order stays for later queries', async (firstSort, taps, orders) => {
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
  page.onFilterConfirm()
  expect(sent().reportparam.orders).toBe(orders[2])
})

test('choices that wait for the drawer become conditions, and "重置" leaves the period where the report wants it so', async () => {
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
  page.doQuery()
  expect(sent().conditionparam.cid).toBeUndefined()
  page.onFilterConfirm()
  expect(sent().conditionparam).toMatchObject({ did: 7, cid: '3' })
  page.onFilterClear()
  expect(page.filter.cid).toBe('-1')
  expect(sent().conditionparam).toMatchObject({ did: '', begindate: '2026-01-01' })
})

test('puts on paper what it shows: the conditions of its rows, from the first one, with their totals', async () => {
  days = [['2026-12-25'], ['2026-12-24']]
  const page = await opened({ begindate: '2026-12-01' })
  page.onReachBottom()
  await vi.waitFor(() => expect(page.datasource).toHaveLength(2))
  page.conditionparam.begindate = '2026-11-01'
  await page.printing.printClick(2201)
  const { data, structure } = printing.printDocument.mock.lastCall![1]
  // Another period while the page on which it is printed is open.
  page.doQuery()
  structure({})
  expect(data).toMatchObject({ header: { begindate: '2026-12-01', qty: 3 }, list: [{ billdate: '2026-12-25' }, { billdate: '2026-12-24' }] })
  expect(printing.getReportPrintStructure.mock.lastCall!.slice(1))
    .toMatchObject([{ qty: 3 }, { conditionparam: { begindate: '2026-12-01' }, reportparam: { pagenumber: 0 } }])

  await page.printing.printClick(2201)
  expect(printing.printDocument).toHaveBeenCalledOnce()
})

test('opens the page of a bill type, given as number or text, and none for another', async () => {
  const page = new Report()
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.openBillByBillTypeAndId('604', 12)
  page.openBillByBillTypeAndId(999, 12)
  expect(openView).toHaveBeenCalledExactlyOnceWith('saleorderdraft', { billid: 12, backFrom: true })
})

test.each([[1, 3, 33.33], [2, 3, 66.67], [1, 8, 12.5], [5, 0, 0], [undefined, 5, 100], ['5', '0', 0], [5, '', 0], ['无', 5, 0], ['1', '8', 12.5]])('%s of %s is %s %%', (value, total, share) => {
  expect(new Report().getPercent(value, total)).toBe(share)
})
