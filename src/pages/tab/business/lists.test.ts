/*
 * Checks what the four lists of the business tab send to the service and what they make of its
 * answers. `beforeEach` fixes the date, the operator's power and the reply, and `opened` loads a
 * list on top of that. The tests then act through small helpers that stand for steps of the
 * operator, and read the recorded calls. Since `config` is shared, a test that changes it relies
 * on `beforeEach` to restore the user and the settings.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Row } from '@/base/BasePage'
import { config } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { type Call, fakeService, settled } from '@/services/fakeService'
import type { BusinessList } from '../../report/BusinessList'
import { BuyList } from './buy'
import { FundsList } from './funds'
import { SaleList } from './sale'
import { WareList } from './ware'

let datasource: Row[]
let calls: Call[]

/**
 * Waits for the first answer, so that a test starts with rows in place.
 */
async function opened<T extends BusinessList>(List: new () => T) {
  const list = new List()
  list.onLoad({})
  await settled()
  return list
}

beforeEach(() => {
  // Month 11 is December, so the current month is 2026-12. Only `Date` is faked: real timers keep
  // running, and waiting for answers still works.
  vi.useFakeTimers({ now: new Date(2026, 11, 25), toFake: ['Date'] })
  config.setCurentUser({ userinfo: { IsAdministrator: true } })
  config.setErpCfg({ EnableReceiveAndDeliveryByEnterprice: true })
  datasource = [{ billid: 1 }]
  // Reports 45 rows but sends fewer, so that there is a further page to ask for. `datasource` is
  // read with each call, which lets a test replace it before it opens a list.
  calls = fakeService(() => ({ datasource, rowcount: 45 }))
})

const month = { begindate: '2026-12-01', enddate: '2026-12-31' }
const november = { start: '2026-11-01', end: '2026-11-30' }
/**
 * The same days as `november`, under the fields in which stock and money flow send a chosen
 * period.
 */
const chosenDays = { beginmodifydate: '2026-11-01', endmodifydate: '2026-11-30' }

/** The conditions that a list sends after a step of the operator. An undefined one is left out. */
test.each<[string, new () => BusinessList, (list: BusinessList & Row) => void, Row]>([
  ['sales, at first', SaleList, () => {}, { ...month, sid: '-1', sinoutid: '-1', cid: '', billtype: '2001' }],
  ['sales, after November was chosen', SaleList, choosesNovember, month],
  ['sales, drawer left', SaleList, leaves({ cid: '3' }, { ifsettled: '0' }), { cid: '', ifsettled: '0' }],
  ['sales, drawer confirmed', SaleList, confirms({ cid: '3,4' }), { cid: '3,4', sinoutid: '', sid: '' }],
  ['sales, reset', SaleList, resets({ cid: '3' }, { keywords: '王', did: 7 }), { cid: '-1', sinoutid: '-1', keywords: '', did: '' }],
  ['sales to settle, then to send', SaleList, (list) => { list.clickDataTab(2); list.clickDataTab(1) }, { ifsettled: -1, postedstatus: 0 }],
  ['purchases, drawer left', BuyList, leaves({}, { cid: '3' }), { cid: '3', sinoutid: '-1' }],
  ['purchases, reset', BuyList, resets({}, { keywords: '王', cid: '3' }), { cid: '-1', keywords: '王' }],
  ['stock, at first', WareList, () => {}, { ...month, beginmodifydate: '2026-12-01', sid: '-1', cid: '-1', billtype: undefined }],
  ['stock, after November was chosen', WareList, choosesNovember, { ...month, ...chosenDays }],
  ['stock, drawer left', WareList, leaves({ filterhandling: '3' }, { gid: 1, gnode: '00000' }), { cid: '3', sid: undefined, gid: '', gnode: '' }],
  ['flow, after November was chosen', FundsList, choosesNovember, { ...month, ...chosenDays, anode: '' }],
  ['flow, drawer left', FundsList, leaves({ filteraccount: { aid: '5,8', tnode: '01,02' } }, {}), { anode: '01,02', aid: '', flowtype: '-1' }],
  ['flow, all accounts', FundsList, confirms({ filteraccount: { aid: '-1', tnode: '-1' } }), { anode: undefined }],
  ['flow, reset', FundsList, resets({ filterhandling: '3' }, { keywords: '王' }), { anode: '', cid: '', keywords: '王' }],
])('conditions sent: %s', async (_, List, act, expected) => {
  const list = await opened(List)
  act(list)
  // Loads once more, as when the list comes into view again. That is why sales are back at
  // December after November was chosen, while stock and money flow still send November in their
  // own fields.
  list.searchData()
  const sent = calls.at(-1)!.data.conditionparam
  // Picks just the expected fields. One that was not sent reads as undefined, and one expected to
  // be undefined fails if it was sent with a value.
  expect(Object.fromEntries(Object.keys(expected).map(field => [field, sent[field]]))).toEqual(expected)
})

test.each([
  ['sales', SaleList, '2027-02-01'],
  ['stock', WareList, '2026-11-01'],
  ['flow', FundsList, '2026-11-01'],
])('on a phone that stays on, the default period follows the calendar and a chosen one stays: %s', async (_, List, afterReturn) => {
  const list: BusinessList = await opened<BusinessList>(List)
  // Reads the field in which this list keeps its period, which is not the same for all three.
  const begin = () => calls.at(-1)!.data.conditionparam[list.periodFields[0]]
  vi.setSystemTime(new Date(2027, 0, 1))
  list.searchNewDay()
  expect(begin()).toBe('2027-01-01')
  choosesNovember(list)
  vi.setSystemTime(new Date(2027, 1, 1))
  // A new day moves the default period, but must not touch one that was chosen. With November
  // chosen, all three lists still send it on 1 February.
  list.searchNewDay()
  expect(begin()).toBe('2026-11-01')
  // Coming into view again is what ends a chosen period for sales, which go to 2027-02-01. The new
  // day that follows must leave that result as it is.
  for (const search of ['searchData', 'searchNewDay'] as const) {
    list[search]()
    expect(begin()).toBe(afterReturn)
  }
})

function choosesNovember(list: BusinessList) {
  list.onChoosingDates()
  list.onDateRangeChange(november)
}

/**
 * Fills the drawer without confirming it. `filter` takes the choices that wait for "确认",
 * `conditions` those that count as soon as they are tapped.
 */
function chooses(list: BusinessList, filter: Row, conditions: Row) {
  list.openDrawer()
  Object.assign(list.filter, filter)
  Object.assign(list.conditionparam, conditions)
}
/**
 * Leaves the drawer without "确认". What was put in `filter` then counts only for lists with
 * `closeConfirms`: money flow sends its accounts, sales keep their old `cid`.
 */
function leaves(filter: Row, conditions: Row) {
  return (list: BusinessList) => { chooses(list, filter, conditions); list.close(); list.onDrawerLeft() }
}
function confirms(filter: Row) {
  return (list: BusinessList) => { chooses(list, filter, {}); list.onFilterConfirm() }
}
function resets(filter: Row, conditions: Row) {
  return (list: BusinessList) => { chooses(list, filter, conditions); list.onFilterClear() }
}

test('a condition that was only tapped doesn\'t narrow the next page, and the filter button shows only what was confirmed', async () => {
  const list = await opened(SaleList)
  // Set directly, as a tap in the drawer does. The next page must still belong to the list on
  // screen, so it is asked with the old "-1"; mixed conditions would join rows of two different
  // results.
  list.conditionparam.ifsettled = '0'
  list.onReachBottom()
  expect(calls.at(-1)!.data).toMatchObject({ conditionparam: { ifsettled: '-1' }, reportparam: { pagenumber: 1 } })
  expect(list.filtered).toBe(false)
  list.onFilterConfirm()
  expect(list.filtered).toBe(true)
  list.onFilterClear()
  expect(list.filtered).toBe(false)
})

test('confirming the drawer of purchases keeps the order, which is up to the service at first', async () => {
  const list = await opened(BuyList)
  list.onFilterConfirm()
  list.doQuery()
  list.onFilterConfirm()
  // The four calls are the load, a confirmation, `doQuery` and another confirmation. Only
  // `doQuery` sets the order, and the confirmation after it keeps that order.
  expect(calls.map(({ data }) => data.reportparam.orders)).toEqual(['', '', 'billdate desc', 'billdate desc'])
})

test('once deliveries are switched off, the tab of sales to be delivered gives way to that of all sales', async () => {
  const list = await opened(SaleList)
  list.clickDataTab(1)
  // The setting changes while the tab that depends on it is open, so the next load has to choose
  // another tab.
  config.setErpCfg({ EnableReceiveAndDeliveryByEnterprice: false })
  list.searchData()
  expect(calls.at(-1)!.data.conditionparam.postedstatus).toBe('-1')
  expect(list.dataTabIndex).toBe(0)
})

test('an operator who has lost the power sees no rows, and the service is asked for none', async () => {
  const list = await opened(FundsList)
  // This query is still unanswered when the power is lost, and its late answer must not fill the
  // list either.
  list.searchData()
  config.setCurentUser({ userinfo: { CID: 3 } })
  config.setAllPowers({ 22250: [15] })
  list.searchData()
  expect(feedback.notice.text).toBe('暂无权限')
  const asked = calls.length
  // Reaching the bottom would normally ask for the next page.
  list.onReachBottom()
  await settled()
  expect([list.haveFun, list.datasource, calls.length]).toEqual([false, [], asked])
})

test('the stock from before the period is left out as no movement, and the first movement is headed by its day', async () => {
  // The first row is a balance brought forward. It is dropped before the rows are grouped by day,
  // otherwise it would take the heading from the movement of the same day.
  datasource = [{ billcode: '此前余额', billdate: '2026-12-01' }, { billcode: '', billdate: '2026-12-01' }]
  const list = await opened(WareList)
  expect(list.datasource).toEqual([{ billcode: '', billdate: '2026-12-01', _isGroupFirst: true }])
})

test('amounts of the money flow show no errors of binary sums', () => {
  const list = new FundsList()
  // In binary, 0.3 - 0.1 is 0.19999999999999998, which has to show as 0.2. Zero gets a plus sign.
  expect([0.3 - 0.1, -30.5, 0, 100].map(money => list.setMonneyStyle(money))).toEqual(['+￥0.2', '-￥30.5', '+￥0', '+￥100'])
})

test('a list that was left before its first answer still gets its rows', async () => {
  const list = new SaleList()
  list.onLoad({})
  // Runs while the list is still empty and its first query is open.
  list.keepFirstPage()
  await settled()
  expect(list.datasource).toHaveLength(1)
})
