/*
 * Checks the pages about money: statements, receipts, the flow of funds and transfers between
 * accounts. Answers are queued in `replies` and handed out one per call, while `calls` records
 * what was asked. Tests that need an answer to be processed wait for `settled` before they look at
 * the page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Row } from '@/base/BasePage'
import { openedPage } from '@/core/openedPage'
import type { PageQuery } from '@/platform/pages'
import { NoAnswer } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import { CustomerReceivablesCheck } from './currentaccount/customerreceivablescheck'
import { PaymentCheck } from './currentaccount/paymentcheck'
import { FundBalance } from './fundbalance'
import { FundBalanceDetail } from './fundbalancedetail/fundbalancedetail'
import { FundsChecked } from './fundschecked/fundschecked'

/**
 * Vitest moves `vi.mock` above the imports, so the mock function must be hoisted as well to exist
 * by then. It stands for the platform's dialog, not for the page's own `showModal`, which opens
 * the transfer.
 */
const { showModal } = vi.hoisted(() => ({ showModal: vi.fn() }))
vi.mock('@/platform/feedback', async original => ({ ...await original<object>(), showModal }))

/** The answers to the next queries, in this order. */
let replies: Row[]
let calls: Call[]
const asked = () => calls.at(-1)!.data.conditionparam

beforeEach(() => {
  replies = []
  // The function reads `replies` at each call, so a test may assign a new list. Once the list is
  // used up, calls are answered with an empty object.
  calls = fakeService(() => replies.shift() ?? {})
})

async function opened<T extends { onLoad(query: PageQuery): void }>(Page: new () => T, params: object = {}): Promise<T> {
  const page = openedPage(Page, params)
  await settled()
  return page
}

test('the opening balance, which heads each page of a statement, is not listed as a bill', async () => {
  const day = (billid: number, billdate = '2026-12-03') => ({ billid, billdate })
  // Both pages begin with the opening balance, which has no `billid`. The row count of 22 leaves
  // more to load after the first page.
  replies = [
    { datasource: [{ armoney: 80 }, day(1), day(2)], rowcount: 22, sumdatasource: { raisearmoney: 5 } },
    { datasource: [{ armoney: 80 }, day(3), day(4, '2026-12-04')], rowcount: 22 },
  ]
  const page = await opened(CustomerReceivablesCheck, { did: 7, dfullname: '老王', artotal: 90 })
  expect(asked()).toMatchObject({ pageid: 'arap_detail_arbydealer_bybilldate', billtype: 2201, did: 7 })
  page.onReachBottom()
  await settled()
  // Bill 3 has the same day as bill 2 on the page before, so it doesn't start a group; bill 4
  // does.
  expect(page.datasource.map(row => [row.billid, (row as Row)._isGroupFirst])).toEqual([[1, true], [2, false], [3, false], [4, true]])
  expect(page.prevData).toEqual({ armoney: 80 })
  Object.assign(page.conditionparam, { begindate: '2026-11-01', enddate: '2026-11-30' })
  page.onPeriodChosen()
  // The old opening balance goes at once, before the new answer arrives.
  expect(page.prevData).toBeNull()
  expect(asked()).toMatchObject({ beginmodifydate: '2026-11-01', endmodifydate: '2026-11-30' })
})

const days = { begindate: '2026-12-05', enddate: '2026-12-06' }
test.each([days, { datasource: days, viewindex: 1 }])('receipts opened with %o are listed for these days, and the list by account keeps the chosen filters', async (params) => {
  const page = await opened(PaymentCheck, params)
  expect(asked()).toMatchObject({ ...days, beginmodifydate: days.begindate, endmodifydate: days.enddate, pageid: 'arap_skhistory' })
  page.filter = { account: { aid: '3,4', tnode: 'a,b' }, billtypes: '801', cid: '2' }
  page.onFilterConfirm()
  page.tabClick(1)
  expect(asked()).toMatchObject({ pageid: 'arap_return_arbyaccount_app', ...days, accid: '3,4', aid: '3,4', acctnode: 'a,b', billtypes: '801', cid: '2' })
  // "-1" stands for no choice: the staff member becomes empty and the account is left out of the
  // query, but the bill types keep "-1".
  page.filter = { account: { aid: '-1', tnode: '-1' }, billtypes: '-1', cid: '-1' }
  page.onFilterConfirm()
  expect(asked()).toMatchObject({ billtypes: '-1', cid: '' })
  expect(asked()).not.toHaveProperty('accid')
})

test('the statement of an account tells the balance before the period from the money that came in', async () => {
  // The row with `billtype` 0 carries the balance before the period, which the totals include. So
  // 100.4 less 100.1 leaves 0.3 added, and 100.4 less 0.1 gives the balance of 100.3.
  replies = [{
    datasource: [{ billtype: 0, totalj: 100.1, billdate: '2026-12-01' }, { billtype: '801', dfullname: '老王', totalj: 0.3, totald: 0.1, billdate: '2026-12-01' }],
    sumdatasource: { totalj: 100.4, totald: 0.1 },
  }]
  const page = await opened(FundsChecked, { aid: 5, afullname: '现金', billdate: '2026-12-01 00:00:00' })
  expect(asked()).toMatchObject({ aid: 5, beginmodifydate: '2026-12-01', endmodifydate: '2026-12-01' })
  expect([page.balance, page.added]).toEqual([100.3, 0.3])
  expect(page.datasource.map(row => [row._isGroupFirst, page.headingOf(row), page.moneyOf(row)])).toEqual([[true, '向老王收款', 0.2]])
})

test.each([[100, 0, '+￥100'], [0, 25.5, '-￥25.5'], [5, 5, '+￥0'], [0.1, 0.3, '-￥0.2'], [80.125, 0, '+￥80.13']])('%s in and %s out shows as %s', (totalj, totald, text) => {
  expect(new FundBalanceDetail().moneyOf({ totalj, totald })).toBe(text)
})

test('only an amount above 0 is transferred, once, and after a lost answer not again unless the operator agrees', async () => {
  const page = await opened(FundBalance)
  page.showModal({ aid: 1, afullname: '现金', _total: 500 })
  Object.assign(page.values, { ainid: 2, ainfullname: '银行' })
  const transfers = () => calls.filter(({ name }) => name === 'transfermoney').map(({ data }) => data.money)
  // JavaScript's `Number` would read "0x10" as 16, yet it has to be refused like the others.
  for (const money of ['', '0', '-5', 'abc', '1.2.3', '0x10']) {
    page.values.money = money
    await page.onAddConfirm()
  }
  expect(transfers()).toEqual([])

  page.values.money = '12.50'
  replies = [new NoAnswer()]
  // Two taps at the same moment may send one transfer only. Its lost answer doesn't make
  // `onAddConfirm` reject, or this line would throw.
  await Promise.all([page.onAddConfirm(), page.onAddConfirm()])
  expect(transfers()).toEqual(['12.50'])
  // The operator declines to submit again, so no second transfer goes out and the page's dialog
  // stays open.
  showModal.mockResolvedValueOnce('cancel')
  await page.onAddConfirm()
  expect(transfers()).toHaveLength(1)
  expect(page.modalshow).toBe(true)
})
