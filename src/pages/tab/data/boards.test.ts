/*
 * Checks the boards of figures against a fake service that records the queries in `calls` and lets
 * a test answer them when it likes. `open` grants powers, builds a board and asks for its cards. A
 * test then answers or fails single calls, in an order of its choice, and looks at the cards. The
 * clock stands at the evening of 25 December 2026 until a test moves it, so the expected dates are
 * fixed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { config } from '@/core/config'
import { type Call, fakeService } from '@/services/fakeService'
import type { BoardBase } from './BoardBase'
import { BuyBoard } from './buy'
import { FundsBoard } from './funds'
import { SaleBoard } from './sale'
import { WareBoard } from './ware'

let calls: Call[]

beforeEach(() => {
  // Months count from 0, so 11 is December. Only `Date` is faked: real timers and promises go on
  // running.
  vi.useFakeTimers({ now: new Date(2026, 11, 25, 22), toFake: ['Date'] })
  calls = fakeService()
})
afterEach(() => {
  vi.useRealTimers()
  config.setAllPowers(undefined)
})

/**
 * Powers must be set before `searchData`, which skips cards that the operator may not see. Without
 * codes, no power is granted.
 */
function open<T extends BoardBase>(Board: new () => T, ...powers: number[]): T {
  config.setAllPowers(Object.fromEntries(powers.map(code => [code, [15]])))
  const board = new Board()
  board.searchData()
  return board
}
/**
 * Takes the newest call, so that after a retry or a new search it finds the later query of the
 * same page.
 */
const callTo = (pageid: string) => calls.filter(({ data }) => data.conditionparam.pageid === pageid).at(-1)!
const valuesOf = ({ datasource: { data } }: { datasource: { data: { value: unknown }[] } }) => data.map(({ value }) => value)

test('figures of an earlier period never show under the chosen one, not even if they come late', async () => {
  const board = open(SaleBoard, 2002)
  const today = calls[0]!
  await today.answer({ sumdatasource: { salecount: 3, totalmoney: 120.5, profit: '**' } })
  expect(valuesOf(board.summary)).toEqual(['3', '￥120.5', '￥**'])

  // Calls 1 and 2 will wait together. The later one is answered first, and the late answer for
  // yesterday must not replace its 90 sales.
  board.search(board.summary, -1)
  expect([valuesOf(board.summary), board.summary.state]).toEqual([['–', '–', '–'], 'loading'])
  board.search(board.summary, 30)
  await calls[2]!.answer({ sumdatasource: { salecount: 90, totalmoney: 9000, profit: 0 } })
  await calls[1]!.answer({ sumdatasource: { salecount: 1, totalmoney: 1, profit: 1 } })
  expect([valuesOf(board.summary), board.summary.state]).toEqual([['90', '￥9000', '￥0'], 'there'])
})

test.each([
  [SaleBoard, 2002, 'kavrens_sale_order_statistics'],
  [WareBoard, 2504, 'kavrens_stock_in_out_statistics'],
])('a board that stays open overnight empties its cards and asks for the new day', async (Board, power, pageid) => {
  const board = open(Board as new () => BoardBase, power)
  await callTo(pageid).answer({ sumdatasource: { salecount: 3, outcount: 5 } })
  // The days are the same, so the question doesn't change and the old figures stay while the new
  // ones load.
  board.searchData()
  expect(JSON.stringify(board.cards[0]!.datasource)).toMatch(/3|5/)
  // From now on period 1 means 26 December, so the question differs and the card is cleared before
  // an answer comes.
  vi.setSystemTime(new Date(2026, 11, 26, 7))
  board.searchData()
  expect(callTo(pageid).data.conditionparam).toMatchObject({ begindate: '2026-12-26', enddate: '2026-12-26' })
  expect(JSON.stringify(board.cards[0]!.datasource)).not.toMatch(/3|5/)
})

test('a board asks only for what the operator may see, and an operator who may see payments alone gets no receipts', async () => {
  const board = open(FundsBoard)
  expect([calls.length, board.unasked.length]).toEqual([0, 0])
  config.setAllPowers({ 100802: [15] })
  // Power 100802 alone makes only card 0 allowed, and its question is still empty.
  expect(board.unasked.map(card => board.cards.indexOf(card as never))).toEqual([0])
  board.searchData()
  expect(calls.length).toBe(1)
  await calls[0]!.answer({ sumdatasource: { sktotal: 500, fktotal: 70, wstotal: 30 } })
  expect(valuesOf(board.receipts)).toEqual(['￥0', '￥70', '￥0'])
  const openView = vi.spyOn(board, 'openView').mockReturnValue()
  for (const tile of board.receipts.datasource.data) board.itemClick(tile)
  expect(openView.mock.calls).toEqual([['receiptcheck', { begindate: '2026-12-25', enddate: '2026-12-25' }]])
})

test('the card of suppliers goes back to amounts after a change of the period, whichever answer comes first', async () => {
  const board = open(BuyBoard, 2112)
  board.tinitVal = '数量'
  // Both figures are asked for again, but only the answer with amounts sets `tinitVal` back.
  board.search(board.suppliers, -30)
  await callTo('kavrens_buy_sta_did_sl').answer({ datasource: [{ dfullname: 'a', qty: 4 }] })
  await callTo('kavrens_buy_sta_did_je').answer({ datasource: [{ dfullname: 'b', totalmoney: '12.5' }] })
  expect([board.tinitVal, board.supplierRows]).toEqual(['金额', [{ name: 'b', money: 12.5 }]])
  expect(callTo('kavrens_buy_sta_did_je').data.conditionparam).toMatchObject({ begindate: '2026-11-01', enddate: '2026-11-30' })
})

test('a card that failed can be asked for again; figures that the service hides count as 0', async () => {
  const board = open(SaleBoard, 9002, 2013)
  await callTo('kavrens_sale_order_statistics_list').fail()
  expect(board.trend.state).toBe('failed')
  board.props(board.trend).onRetry()
  const { data: { conditionparam, reportparam }, answer } = callTo('kavrens_sale_order_statistics_list')
  expect([conditionparam.begindate, conditionparam.enddate, reportparam.pagerow]).toEqual(['2026-12-18', '2026-12-25', 7])
  // The rows come newest first and must be turned round. In binary, 1.005 is slightly too small,
  // yet it must round to 1.01; the hidden `**` becomes 0.
  await answer({ datasource: [{ date: '2026-12-25', salecount: 2, totalmoney: 8, profit: '**' }, { date: '2026-12-24', salecount: 1, totalmoney: 5, profit: 1.005 }] })
  expect([board.trend.state, board.trend.datasource.rows]).toEqual(['there', [
    { date: '2026-12-24', num: 1, money: 5, total: 1.01 }, { date: '2026-12-25', num: 2, money: 8, total: 0 },
  ]])
  await callTo('kavrens_sale_sta_cidrank_ml').answer({ datasource: [{ cfullname: '王丽', profit: '**' }] })
  board.tinitVal = '毛利'
  expect(board.staffRows).toEqual([{ name: '王丽', total: 0 }])
})

test('the trend of days is in order over the turn of the year, and its days stay out of other queries', async () => {
  // Without a year, sorting these as text would put 01-01 before 12-29.
  const days = ['12-29', '12-30', '12-31', '01-01', '01-02']
  const board = open(SaleBoard, 9002, 2010)
  for (const dates of [days, [...days].reverse()]) {
    board.search(board.trend)
    await callTo('kavrens_sale_order_statistics_list').answer({ datasource: dates.map(date => ({ date })) })
    expect(board.trend.datasource.rows.map(({ date }) => date)).toEqual(days)
  }
  // The queries share `param`, so the trend must not leave its `beginmodifydate` there for the
  // next one.
  board.search(board.goods, 30)
  expect(callTo('sale_sta_gid').data.conditionparam).not.toHaveProperty('beginmodifydate')
})
