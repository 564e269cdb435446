// @vitest-environment node
import { expect, test } from 'vitest'
import { stockCells } from './books/ledger'
import { Sale, StockCheck, Transfer } from './records/bills'
import { startingCompany } from './start/wholesaler'
import { must, useBillDesk } from './testing/billdesk'

const desk = useBillDesk()

/**
 * The tests rely on its units: the first is the base unit 把, the second a box of 6.
 */
const HAMMER = '羊角锤'

/** The stock of a product in each store. */
async function distribution(name = HAMMER) {
  const { datasource } = await desk.report('stock_allstatus', { gid: desk.goods(name).gid })
  // Keyed by store number, so that `before[2]` is the stock of store 2, counted in the base unit.
  return Object.fromEntries(datasource.map((row: { soutid: number, realqty: number }) => [row.soutid, row.realqty]))
}

/**
 * `billid` 0 stands for a new bill. A `billid` in `header` replaces it and so names the bill to
 * change.
 */
const bill = (billtype: number, header: object, ...lines: object[]) =>
  ({ billtype, header: { billid: 0, cid: 1, ...header }, body0: { datasource: lines } })

test('a transfer moves boxes between stores, follows its changes and its deletion, and is refused beyond the stock', async () => {
  const before = await distribution()
  const transfer = (mqty: number, more = {}) => bill(Transfer, { soutid: 1, sinid: 2, ...more }, desk.line(HAMMER, mqty, 0, 1))
  // One box more than store 1 can fill: with 60 pieces there, 11 boxes would need 66.
  expect((await desk.bill('post', transfer(before[1] / 6 + 1))).type).toBe('negative_stock_error')

  const { billid } = await must(desk.bill('post', transfer(2)))
  // Two boxes are 12 pieces, and the other stores must stay as they were.
  expect(await distribution()).toEqual({ ...before, 1: before[1] - 12, 2: before[2] + 12 })
  await must(desk.bill('modifybilltf', transfer(1, { billid, soutid: 2, sinid: 1 })))
  // The change swaps the stores and halves the quantity. Both numbers are relative to the stock
  // before the first posting, so the old 12 must be taken back before the new 6 move the other
  // way.
  expect(await distribution()).toEqual({ ...before, 1: before[1] + 6, 2: before[2] - 6 })
  await must(desk.bill('deletebilltf', { billid, billtype: Transfer }))
  expect(await distribution()).toEqual(before)
})

test('a stock check corrects the stock by the difference counted, whatever has left since; its copy starts from today\'s stock', async () => {
  const before = await distribution()
  const count = (mqty: number, more = {}) =>
    bill(StockCheck, { sinid: 2, ...more }, desk.line(HAMMER, mqty, 0, 0, { paperqty: before[2], offsetqty: 999 }))
  const draft = await must(desk.bill('save', count(before[2] + 3)))
  // A saved draft leaves the stock alone.
  expect(await distribution()).toEqual(before)
  await must(desk.bill('post', bill(Transfer, { soutid: 2, sinid: 1 }, desk.line(HAMMER, 1, 0))))
  await must(desk.bill('post', count(before[2] + 3, draft)))
  // With 20 at first, 23 are counted, which is a difference of 3. One piece has left meanwhile, so
  // 19 + 3 gives 22, not the 23 counted.
  expect((await distribution())[2]).toBe(before[2] + 2)

  const copy = await must(desk.bill('copybill', { ...draft, billtype: StockCheck }))
  const { body0 } = await must(desk.bill('getfulldata', { ...copy, billtype: StockCheck }))
  // The copy keeps the counted quantity but reads the stock anew. In the same example, 23 against
  // 22 leaves a difference of 1.
  expect(body0.datasource).toMatchObject([{ mqty: before[2] + 3, paperqty: before[2] + 2, offsetqty: 1 }])

  await must(desk.bill('modifybilltf', count(0, draft)))
  // A count of 0 against the original 20 is a difference of -20. Applied to the 19 that remain
  // without the check, it gives -1.
  expect((await distribution())[2]).toBe(-1)
  await must(desk.bill('deletebilltf', { ...draft, billtype: StockCheck }))
  // Deleting the check takes back its difference; the piece transferred out stays away.
  expect((await distribution())[2]).toBe(before[2] - 1)
})

test('products for a stock check are listed with one row for each variant, in the base unit, with the stock of the store', async () => {
  const search = async (condition: object) => must(desk.call('qx.erp.bll.bas.goods.searchgoodsskuforapp', {
    conditionparam: { billtype: StockCheck, sid: 2, baseunit: true, noshownegtive: true, shownegative: true, ...condition }, reportparam: { pagerow: 20 },
  }))
  const hammers = await search({ searchkey: HAMMER })
  // One row, as this product has one variant, with the stock of store 2 rather than of all stores.
  expect(hammers).toMatchObject({ rowcount: 1, datasource: [{ uname: '把', sid: 2, realqty: (await distribution())[2] }] })
  const { datasource } = await search({})
  // A full page of 20 rows with 20 different `skuid`: no variant is repeated for its other units.
  expect(new Set(datasource.map((row: { skuid: number }) => row.skuid)).size).toBe(20)

  // Counting 0 against the stock just listed brings store 2 to exactly 0.
  await must(desk.bill('post', bill(StockCheck, { sinid: 2 }, desk.line(HAMMER, 0, 0, 0, { paperqty: hammers.datasource[0].realqty }))))
  expect(await search({ searchkey: HAMMER })).toMatchObject({ rowcount: 0 })
  // `noshownegtive` hides a stock of 0, too; without it, the row is back.
  expect(await search({ searchkey: HAMMER, noshownegtive: false })).toMatchObject({ datasource: [{ realqty: 0 }] })
})

test.each(['2026-11-23', '2026-12-04', '2026-12-29'])('a company that starts on %s has sold nothing that its supplier has still to deliver', (day) => {
  // The days differ, so a new company is made for each. At 15:30 the last day is still under way,
  // with part of its jobs' time behind it.
  expect(stockCells(startingCompany(new Date(`${day}T15:30`))).filter(({ realqty }) => realqty < 0)).toEqual([])
})

test('a posted line keeps the rate of its unit when the product gets another; a new line takes that one', async () => {
  const { billid } = await must(desk.bill('post', bill(Transfer, { soutid: 1, sinid: 2 }, desk.line(HAMMER, 2, 0, 1))))
  // Read after the posting, so these numbers already contain the two boxes of 6.
  const before = await distribution()
  desk.goods(HAMMER).units[1]!.unitrate = 12
  const stored = await must(desk.bill('getfulldata', { billid, billtype: Transfer }))
  await must(desk.bill('modifybilltf', stored))
  // Saving the unchanged bill must still move 12 pieces. At the new rate it would move 24.
  expect(await distribution()).toEqual(before)

  // The line claims the old rate of 6, but the next check expects 12 more pieces: the product's
  // present rate counts for a new line.
  stored.body0.datasource.push(desk.line(HAMMER, 1, 0, 1, { qtyrate: 6 }))
  await must(desk.bill('modifybilltf', stored))
  expect((await distribution())[2]).toBe(before[2] + 12)
})

test('the stock of a deleted store can\'t be adjusted', async () => {
  const before = await distribution()
  // Set directly on the record, so that the test depends on the adjustment's own check of the
  // store.
  desk.company.stores.find(({ sid }) => sid === 2)!.flag = 1
  const adjust = (sid: number) => desk.bill('stockcheckwithsinglegood', { gid: desk.goods(HAMMER).gid, sid, paperqty: before[sid], realqty: before[sid] + 5 })
  expect((await adjust(2)).msg).toContain('已被删除')
  await must(adjust(1))
  // Store 1 gains 5, and the refused adjustment has left store 2 as it was.
  expect(await distribution()).toEqual({ ...before, 1: before[1] + 5 })
})

/**
 * Goes through the service as an operator would; a `flag` of 0 restores the store.
 */
const deleted = (sid: number, flag = 1) => must(desk.call('qx.erp.bll.bas.baseinfomanager.setenable', { bastype: 'store', data: { sid, flag } }))

test('with one store left, the stock query names it for an adjustment of what lies in no other; with two it names none', async () => {
  const { gid } = desk.goods(HAMMER)
  const named = async (more = {}) => (await desk.report('stock_select', { gid, ...more })).datasource[0].soutid
  // Leaves stores 1 and 2 in use.
  for (const store of desk.company.stores) store.flag = store.sid > 2 ? 1 : 0
  expect(await named()).toBeUndefined()
  desk.company.stores[0]!.flag = 1
  // Store 2 is the last one in use, but store 1 still holds hammers. The total over all stores
  // therefore names none, while a query for store 2 names it.
  expect([await named(), await named({ sid: 2 })]).toEqual([undefined, 2])
  // Empties the deleted store 1, so that the total now lies in store 2 alone.
  await must(desk.bill('post', bill(Transfer, { soutid: 1, sinid: 2 }, desk.line(HAMMER, (await distribution())[1], 0))))
  expect(await named()).toBe(2)
})

test('a deleted store is offered neither as a customer\'s own nor for returns and copies; restored, it is a customer\'s own again', async () => {
  const customer = '海曙区老王五金店'
  const { sid } = await must(desk.call('qx.erp.bll.bas.baseinfomanager.add', { bastype: 'store', data: { fullname: '码头仓' } }))
  const dealer = desk.dealer(customer)
  const own = async () => (await must(desk.call('qx.erp.bll.bas.dealer.getdealerinfoforapp', { did: dealer.did }))).sid
  expect(await own()).toBe(0)
  // Only this number ties the customer to the store; the store's deletion below is expected to
  // leave it in place.
  dealer.default_sid = sid

  desk.company.settings.EnableReceiveAndDeliveryByEnterprice = false
  // The new store is empty, and the sale that follows takes these three hammers from it.
  await must(desk.bill('post', bill(Transfer, { soutid: 1, sinid: sid }, desk.line(HAMMER, 3, 0))))
  const sale = await must(desk.bill('submit', desk.document(Sale, customer, [desk.line(HAMMER, 3, 20)], { soutid: sid })))
  const offered = async () => {
    const { header } = await must(desk.bill('createreturnbill', { frombillid: sale.billid, frombilltype: Sale }))
    const copy = await must(desk.bill('getfulldata', await must(desk.bill('copybill', sale))))
    // In order: the customer's own store, the one that receives the return, and the one that the
    // copied sale takes from.
    return [await own(), header.sinid, copy.header.soutid]
  }
  expect(await offered()).toEqual([sid, sid, sid])
  await deleted(sid)
  // The return falls back to store 1, while the customer and the copy are left with 0, which
  // stands for no store.
  expect(await offered()).toEqual([0, 1, 0])
  await deleted(sid, 0)
  // Nobody has assigned the store again: the customer's setting outlived the deletion.
  expect(await own()).toBe(sid)
})
