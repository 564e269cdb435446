// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { BillDesk, must } from './testing/billdesk'

let desk: BillDesk
beforeAll(async () => { desk = await BillDesk.open() })
afterAll(() => desk.close())
beforeEach(() => desk.reset())

const HAMMER = '羊角锤'

/** What each store has, as the stock's distribution shows it. */
async function distribution(name = HAMMER) {
  const { datasource } = await must(desk.call('qx.erp.bll.report.reportmanager.getdatalist', {
    conditionparam: { pageid: 'stock_allstatus', gid: desk.goods(name).gid }, reportparam: { pagerow: 99 },
  }))
  return Object.fromEntries(datasource.map((row: { soutid: number, realqty: number }) => [row.soutid, row.realqty]))
}

const bill = (billtype: number, header: object, ...lines: object[]) =>
  ({ billtype, header: { billid: 0, cid: 1, ...header }, body0: { datasource: lines } })

test('a transfer moves boxes from store to store, is changed and taken back; what is not there does not leave', async () => {
  const before = await distribution()
  const transfer = (mqty: number, more = {}) => bill(701, { soutid: 1, sinid: 2, ...more }, desk.line(HAMMER, mqty, 0, 1))
  expect((await desk.bill('post', transfer(before[1] / 6 + 1))).type).toBe('negative_stock_error')

  const { billid } = await must(desk.bill('post', transfer(2)))
  expect(await distribution()).toEqual({ ...before, 1: before[1] - 12, 2: before[2] + 12 })
  await must(desk.bill('modifybilltf', transfer(1, { billid, soutid: 2, sinid: 1 })))
  expect(await distribution()).toEqual({ ...before, 1: before[1] + 6, 2: before[2] - 6 })
  await must(desk.bill('deletebilltf', { billid, billtype: 701 }))
  expect(await distribution()).toEqual(before)
})

test('a count sets the stock right whatever was sold since, and its copy starts from the new books', async () => {
  const before = await distribution()
  const count = (mqty: number, more = {}) =>
    bill(709, { sinid: 2, ...more }, desk.line(HAMMER, mqty, 0, 0, { paperqty: before[2], offsetqty: 999 }))
  const draft = await must(desk.bill('save', count(before[2] + 3)))
  expect(await distribution()).toEqual(before)
  await must(desk.bill('post', bill(701, { soutid: 2, sinid: 1 }, desk.line(HAMMER, 1, 0))))
  await must(desk.bill('post', count(before[2] + 3, draft)))
  expect((await distribution())[2]).toBe(before[2] + 2)

  const copy = await must(desk.bill('copybill', { ...draft, billtype: 709 }))
  const { body0 } = await must(desk.bill('getfulldata', { ...copy, billtype: 709 }))
  expect(body0.datasource).toMatchObject([{ mqty: before[2] + 3, paperqty: before[2] + 2, offsetqty: 1 }])

  await must(desk.bill('modifybilltf', count(0, draft)))
  expect((await distribution())[2]).toBe(-1)
  await must(desk.bill('deletebilltf', { ...draft, billtype: 709 }))
  expect((await distribution())[2]).toBe(before[2] - 1)
})

test('what a count is chosen from is one row a variant in the base unit, with the stock of its store', async () => {
  const search = async (condition: object) => must(desk.call('qx.erp.bll.bas.goods.searchgoodsskuforapp', {
    conditionparam: { billtype: 709, sid: 2, baseunit: true, noshownegtive: true, shownegative: true, ...condition }, reportparam: { pagerow: 20 },
  }))
  const hammers = await search({ searchkey: HAMMER })
  expect(hammers).toMatchObject({ rowcount: 1, datasource: [{ uname: '把', sid: 2, realqty: (await distribution())[2] }] })
  const { datasource } = await search({})
  expect(new Set(datasource.map((row: { skuid: number }) => row.skuid)).size).toBe(20)

  await must(desk.bill('post', bill(709, { sinid: 2 }, desk.line(HAMMER, 0, 0, 0, { paperqty: hammers.datasource[0].realqty }))))
  expect(await search({ searchkey: HAMMER })).toMatchObject({ rowcount: 0 })
  expect(await search({ searchkey: HAMMER, noshownegtive: false })).toMatchObject({ datasource: [{ realqty: 0 }] })
})
