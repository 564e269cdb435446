import { expect, it, vi } from 'vitest'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import { type OpenBill, UnarapSettleSelector } from './unarapsettleselector'

const sale = { frombillid: 9, frombilltype: 604, jremain: 100 }
const returned = { frombillid: 4, frombilltype: 602, jremain: 200 }

async function open(...rows: object[]) {
  const post = vi.spyOn(request, 'post').mockImplementation(async () =>
    ({ type: 'normal', reqid: '', msg: '', data: { datasource: structuredClone(rows), rowcount: rows.length } }) as never)
  const page = new UnarapSettleSelector()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam({ did: 5, billtype: 801 })) })
  const come = () => vi.waitFor(() => expect(page.liststore.state).toBe('loaded'))
  await come()
  const finish = vi.spyOn(page, 'finish').mockReturnValue()
  const said = vi.spyOn(page, 'showMessage').mockReturnValue()
  /** Types an amount as the keyboard does. */
  const type = (field: 'totalmoney' | 'cutofftotal', row: OpenBill, value: number) => {
    if (field === 'totalmoney') page.onItemTotalMoneyClick(row)
    else page.onItemCutoffTotalClick(row)
    page.onKeyboardInputChange(value)
  }
  return { page, post, come, type, finish, said }
}

it.each([
  [sale, 150, 0], [sale, -10, 0], [sale, 100, 100], [sale, 33.456, 33.46],
  [returned, 50, 0], [returned, -250, 0], [returned, -50, -50],
])('%j: of %d typed, %d is settled', async (bill, typed, settled) => {
  const { page, type, said } = await open(bill)
  const row = page.datasource[0]!
  page.onItemClick(row)
  expect(page.totalmoney).toBe(row.jremain)
  type('totalmoney', row, typed)
  expect([row.totalmoney, page.totalmoney]).toEqual([settled, settled])
  expect(said.mock.calls).toEqual(settled ? [] : [['该单据结算金额不能超出未结金额']])
})

it('keeps what was picked through other dates, and hands it back in order', async () => {
  const { page, post, come, type, finish } = await open(sale, returned)
  for (const row of page.datasource) page.onItemClick(row)
  type('totalmoney', page.datasource[0]!, 60)
  type('cutofftotal', page.datasource[0]!, 40)

  post.mockResolvedValueOnce({ type: 'normal', reqid: '', msg: '', data: { datasource: [], rowcount: 0 } })
  page.onDateChangeChange({ start: '2026-01-01', end: '2026-01-31' })
  await come()
  expect(page.totalmoney).toBe(-140)
  page.onSortFlagsChange()
  await come()
  expect(post.mock.lastCall![1]).toMatchObject({
    conditionparam: { did: 5, billtype: 801, begindate: '2026-01-01', enddate: '2026-01-31' }, reportparam: { orders: 'frombilldate desc' },
  })
  expect(page.datasource[0]).toMatchObject({ _checked: true, totalmoney: 60, cutofftotal: 40 })

  page.onComplete()
  expect(finish.mock.lastCall![0]).toMatchObject([
    { frombillid: 4, jremain: -200, totalmoney: -200, cutofftotal: 0 }, { frombillid: 9, totalmoney: 60, cutofftotal: 40 },
  ])
  page.onClear()
  page.onComplete()
  expect(finish).toHaveBeenLastCalledWith([])
})

it('an amount typed for a bill that was given up meanwhile counts for nothing', async () => {
  const { page, finish } = await open(sale)
  const row = page.datasource[0]!
  page.onItemClick(row)
  page.onItemTotalMoneyClick(row)
  page.onItemClick(row)
  page.onKeyboardInputChange(30)
  expect(row.totalmoney).toBe(100)
  page.onComplete()
  expect(finish).toHaveBeenLastCalledWith([])
})
