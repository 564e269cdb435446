/*
 * Checks how open bills are picked, given amounts and handed back. Each test opens the page on a
 * fake service, ticks rows and types amounts through the keyboard callback. The picked copies are
 * then compared with what the list shows and what `finish` receives.
 */
import { expect, it, vi } from 'vitest'
import { BillType } from '@/core/bills/BillType'
import { openedPage } from '@/core/openedPage'
import { fakeService, settled } from '@/services/fakeService'
import { type OpenBill, UnarapSettleSelector } from './unarapsettleselector'

const sale = { frombillid: 9, frombilltype: BillType.Sale, jremain: 100 }
/**
 * The service sends returns as positive amounts too; the page turns this 200 into -200 when it
 * loads the row.
 */
const returned = { frombillid: 4, frombilltype: BillType.SaleReturn, jremain: 200 }

/**
 * Opens the page on the given bills. A test can swap `listed.current` to change the next answer.
 * Rows are cloned for each answer, because the page writes amounts and ticks into them.
 */
async function open(...rows: object[]) {
  const listed = { current: rows }
  const calls = fakeService(() => ({ datasource: structuredClone(listed.current), rowcount: listed.current.length }))
  const page = openedPage(UnarapSettleSelector, { did: 5, billtype: BillType.CustomerPayment })
  await settled()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  const said = vi.spyOn(page, 'showMessage').mockReturnValue()
  /** Types an amount as the keyboard does. */
  const type = (field: 'totalmoney' | 'cutofftotal', row: OpenBill, value: number) => {
    if (field === 'totalmoney') page.onItemTotalMoneyClick(row)
    else page.onItemCutoffTotalClick(row)
    page.onKeyboardInputChange(value)
  }
  return { page, listed, calls, type, finish, said }
}

// A sale of 100 takes 0 to 100, a return of -200 takes -200 to 0. Anything outside becomes 0 with
// a message, so 150 and -250 both give 0, while 33.456 is only rounded to 33.46.
it.each([
  [sale, 150, 0], [sale, -10, 0], [sale, 100, 100], [sale, 33.456, 33.46],
  [returned, 50, 0], [returned, -250, 0], [returned, -50, -50],
])('%j: of a typed %d, %d is settled', async (bill, typed, taken) => {
  const { page, type, said } = await open(bill)
  const row = page.datasource[0]!
  page.onItemClick(row)
  expect(page.totalmoney).toBe(row.jremain)
  type('totalmoney', row, typed)
  expect([row.totalmoney, page.totalmoney]).toEqual([taken, taken])
  expect(said.mock.calls).toEqual(taken ? [] : [['该单据结算金额不能超出未结金额']])
})

it('keeps picked bills while other dates are listed, and hands them back in order', async () => {
  const { page, listed, calls, type, finish } = await open(sale, returned)
  for (const row of page.datasource) page.onItemClick(row)
  type('totalmoney', page.datasource[0]!, 60)
  type('cutofftotal', page.datasource[0]!, 40)

  listed.current = []
  page.onDateChangeChange({ start: '2026-01-01', end: '2026-01-31' })
  await settled()
  // The list is empty now, but the sum runs over the picked copies: 60 - 200 = -140.
  expect(page.totalmoney).toBe(-140)
  listed.current = [sale, returned]
  page.onSortFlagsChange()
  await settled()
  expect(calls.at(-1)!.data).toMatchObject({
    conditionparam: { did: 5, billtype: BillType.CustomerPayment, begindate: '2026-01-01', enddate: '2026-01-31' }, reportparam: { orders: 'frombilldate desc' },
  })
  // The service sent this bill without amounts; they come back from the picked copy.
  expect(page.datasource[0]).toMatchObject({ _checked: true, totalmoney: 60, cutofftotal: 40 })

  page.onComplete()
  expect(finish.mock.lastCall![0]).toMatchObject([
    { frombillid: 4, jremain: -200, totalmoney: -200, cutofftotal: 0 }, { frombillid: 9, totalmoney: 60, cutofftotal: 40 },
  ])
  page.onClear()
  page.onComplete()
  expect(finish).toHaveBeenLastCalledWith([])
})

it('ignores an amount that is typed for a bill no longer picked', async () => {
  const { page, finish } = await open(sale)
  const row = page.datasource[0]!
  page.onItemClick(row)
  page.onItemTotalMoneyClick(row)
  // Unticks the bill while the keyboard is open. The 30 typed next must not stick: the row keeps
  // its 100, and nothing is handed back.
  page.onItemClick(row)
  page.onKeyboardInputChange(30)
  expect(row.totalmoney).toBe(100)
  page.onComplete()
  expect(finish).toHaveBeenLastCalledWith([])
})
