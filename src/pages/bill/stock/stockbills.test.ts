/*
 * Drives stock checks and transfers through the methods that their pages call, against a fake
 * service. Questions for stock stay open until a test answers or fails them, so a test can act
 * while the stock is loading and choose the order of the answers. Other calls are refused at once,
 * which is enough, as the tests look at what was sent. Unless a test changes it, store 1 has 10 of
 * each product and store 2 has 20.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { BillStatus } from '@/core/bills/BillStatus'
import type { BillLine } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { ApiResult } from '@/services/ApiResult'
import { type Call, fakeService, settled } from '@/services/fakeService'
import type { StockBillBase } from './StockBillBase'
import { StockAllocationBill } from './stockallocationbill'
import { StockCheck } from './stockcheck'

/** How many hammers each store has. */
let stock: Record<number, number>
let calls: Call[]
let opened: StockBillBase | undefined

beforeEach(() => {
  stock = { 1: 10, 2: 20 }
  calls = fakeService(({ name }) => name === 'getqtylistbygoods' ? undefined : new ApiResult('error', '不行'))
  // The dialogs are shared by the tests of this module, so those of an earlier test must go.
  feedback.dialogs = []
  config.setErpCfg({ HasMultipleStock: true })
  config.setCurentUser({ userinfo: { IsAdministrator: 1, CID: 9 } })
})
afterEach(() => opened?.onUnload())

/** Questions for the stock of a store, the oldest first. They stay open until the test answers them. */
const stockCalls = () => calls.filter(({ name }) => name === 'getqtylistbygoods')
/** Attempts to store a bill, which the service refuses. */
const sent = () => calls.filter(({ name }) => name !== 'getqtylistbygoods')

/**
 * The figure is that of the store named in the request, not of the store chosen by now. A late
 * answer therefore brings the stock of the old store, as the test of overlapping requests needs.
 */
function answerStock({ data: { sid, ginfos }, answer }: Call) {
  return answer(Object.fromEntries(ginfos.map(({ gid, uid }: BillLine) => [`${gid}_0_0_${uid}`, { realqty: stock[sid] }])))
}

/**
 * The cid satisfies the check for an operator, unless the given header overrides it.
 */
function open<T extends StockBillBase>(Page: new () => T, header: object): T {
  const page = openedPage(Page)
  opened = page
  Object.assign(page.header, { cid: 9, ...header })
  return page
}

/**
 * A box holds 6 pieces. The unit with unittype 1 is the base unit, to which a stock check converts
 * its lines.
 */
const unitlist = [{ uid: 1, unitname: '把', unittype: 1 }, { uid: 2, unitname: '盒', unittype: 0, unitrate: 6 }]
const piece = { gid: 7, uid: 1, uname: '把', unitrate: 1, unitlist, fullname: '羊角锤', mqty: 1 }
const box = { ...piece, uid: 2, uname: '盒', unitrate: 6 }

describe('a stock check', () => {
  it('has one line for a product scanned by the box and by the piece, compared with the stock of the chosen store', async () => {
    const page = open(StockCheck, { sinid: 2 })
    // The box counts as 6, so 6 + 3 = 9 pieces. Its realqty of 5 belongs to store 1 and is
    // ignored, as store 2 is being checked. The differences stay undefined until the stock is
    // there.
    page.onListInsert([{ ...box, sid: 1, realqty: 5 }, { ...piece, mqty: 3 }])
    expect(page.header).toMatchObject({ qty: 9, offsetinqty: undefined })
    await answerStock(stockCalls()[0]!)
    page.onListInsert([piece])
    expect(page.list).toMatchObject([{ muid: 1, mufullname: '把', qtyrate: 1, mqty: 10, qty: 10, paperqty: 20, offsetqty: -10 }])
    expect(page.header).toMatchObject({ qty: 10, offsetinqty: 0, offsetoutqty: 10 })
    // The piece added last raised a line that already had its stock, so there was nothing more to
    // ask.
    expect(stockCalls()).toHaveLength(1)
  })

  it('uses the stock of the store chosen last, and keeps a quantity that was typed while it was loading', async () => {
    const page = open(StockCheck, { sinid: 1 })
    // The row brings the stock of the chosen store, so no request is made. The first one comes
    // from the change to store 2.
    page.onListInsert([{ ...piece, sid: 1, realqty: 10 }])
    page.onSidChanged({ sid: 2, fullname: 'B' })
    expect(page.header.offsetoutqty).toBeUndefined()
    page.onListItemEdit(0)
    page.onQtyChanged(25, 1, page.editItemCopy)
    page.onSidChanged({ sid: 3, fullname: 'C' })
    stock[3] = 24
    // The newer request, for store 3, is answered first. The late answer for store 2 would bring
    // 20 and must not replace the 24: 25 counted against 24 is a gain of 1.
    await answerStock(stockCalls()[1]!)
    await answerStock(stockCalls()[0]!)
    expect(page.editItemCopy).toMatchObject({ paperqty: 24, offsetqty: 1 })
    page.onListItemEditOk()
    expect(page).toMatchObject({ header: { sinid: 3, sinfullname: 'C', offsetinqty: 1 }, list: [{ qty: 25, paperqty: 24 }] })
  })

  it('keeps what is scanned while the editor of its line is open, whether that is confirmed or not', async () => {
    const page = open(StockCheck, { sinid: 1 })
    page.onListInsert([{ ...piece, sid: 1, realqty: 10 }])
    page.onListItemEdit(0)
    page.onQtyChanged(5, 1, page.editItemCopy)
    // The two pieces raise the line from 1 to 3 and the open copy from 5 to 7. Confirming the copy
    // then stores 7, which includes both the typed and the scanned goods.
    page.onListInsert([piece, piece])
    expect(page.editItemCopy).toMatchObject({ mqty: 7, offsetqty: -3 })
    page.onListItemEditOk()
    expect(page.list).toMatchObject([{ mqty: 7 }])
    page.onListItemEdit(0)
    page.onListInsert([box])
    // Closing the editor drops its copy, but the box had also raised the line itself: 7 + 6 = 13.
    page.onHideListItemEditPouop()
    expect(page.list).toMatchObject([{ mqty: 13 }])
  })

  it('is not stored while the stock in the books is missing', async () => {
    const page = open(StockCheck, { sinid: 2 })
    page.onListInsert([piece])
    await stockCalls()[0]!.fail()
    expect(page.stockFailed).toBe(true)
    // Saving first asks for the missing stock again and waits for it. Awaiting the save here would
    // hang, as the answer comes from the test further down.
    void page.save('post')
    await settled()
    // The button that loads the stock again stays until it has arrived.
    expect(page.stockFailed).toBe(true)
    await stockCalls()[1]!.fail()
    expect(sent()).toEqual([])
    void page.save('post')
    await settled()
    await answerStock(stockCalls()[2]!)
    expect(page.stockFailed).toBe(false)
    // One piece counted against 20 in the books is a loss of 19.
    expect(sent()).toMatchObject([{ name: 'post', data: { header: { offsetoutqty: 19 }, body0: { datasource: [{ offsetqty: -19 }] } } }])
    expect(page.list).toHaveLength(1)
  })

  // The posted gain of 3 is remembered for store 1 only. In store 2 the answer of 20 is taken as
  // it is.
  it('that was posted doesn\'t count its own gains as stock in the books when it is changed', async () => {
    const page = open(StockCheck, {})
    const line = { gid: 7, muid: 1, gfullname: '羊角锤', mqty: 13, qty: 13, paperqty: 10, offsetqty: 3, qtyrate: 1 }
    page.loadDataSuccess({ billtype: BillType.StockCheck, header: { billid: 5, status: BillStatus.Post, sinid: 1, cid: 9 } as never, body0: { datasource: [line] } })
    expect(page).toMatchObject({ dataChanged: false, header: { offsetinqty: 3 } })
    page.onModifyClick()
    page.onSidChanged({ sid: 2 })
    await answerStock(stockCalls()[0]!)
    expect(page.list[0]).toMatchObject({ paperqty: 20 })
    // The service's stock of store 1 now includes the gain: 10 + 3 = 13. The page takes the 3 off
    // again, so the line gets back its 10 and its difference.
    stock[1] = 13
    page.onSidChanged({ sid: 1 })
    await answerStock(stockCalls()[1]!)
    expect(page.list[0]).toMatchObject({ paperqty: 10, offsetqty: 3 })
    void page.save('post')
    await settled()
    expect(sent()).toMatchObject([{ name: 'modifybilltf' }])
  })

  it('that was posted keeps the differences of untouched lines when it is changed, though it came without the stock in the books', async () => {
    const page = open(StockCheck, {})
    const stored = [
      { gid: 7, muid: 1, mqty: 9, qty: 9, offsetqty: -1, qtyrate: 1 },
      { gid: 8, muid: 1, mqty: 4, qty: 4, offsetqty: 1, qtyrate: 1 },
    ]
    // The page gets a clone because it changes its lines, while the stored ones are compared with
    // what is sent below.
    page.loadDataSuccess({ billtype: BillType.StockCheck, header: { billid: 5, status: BillStatus.Post, sinid: 1, cid: 9 } as never, body0: { datasource: structuredClone(stored) } })
    page.onModifyClick()
    // Product 8 had 4 with a gain of 1, so the books had 3. With 2 more it has 6, a gain of 3.
    // Product 9 is new and needs a request: 10 counted against 10 gives no difference.
    page.onListInsert([{ gid: 9, uid: 1, mqty: 10 }, { gid: 8, uid: 1, mqty: 2 }])
    await answerStock(stockCalls()[0]!)
    expect(page.header).toMatchObject({ offsetinqty: 3, offsetoutqty: 1 })
    void page.save('post')
    await settled()
    expect(sent()[0]!.data).toMatchObject({ body0: { datasource: [stored[0], { mqty: 6, paperqty: 3, offsetqty: 3 }, { paperqty: 10, offsetqty: 0 }] } })
    // Product 7 still has no stock in the books, but its difference is enough, so saving asks for
    // nothing.
    expect(stockCalls()).toHaveLength(1)
  })

  it('asks before products without a quantity, as the scan tab sends them, are written off', async () => {
    const page = open(StockCheck, { sinid: 1 })
    page.onListInsert([{ ...piece, mqty: undefined, sid: 1, realqty: 10 }])
    void page.save('post')
    await settled()
    // Counted as 0 against 10 in the books, the hammers would be booked as a loss. The question
    // stays unanswered here, so nothing may be sent.
    expect(feedback.dialogs).toMatchObject([{ title: '以下商品数量为0，确定记账吗?', content: '1.羊角锤' }])
    expect(sent()).toEqual([])
  })
})

// An equal quantity isn't set again, so it is neither rounded nor compared anew. A changed one,
// like the 0.5 below, is.
it.each<new () => StockBillBase>([StockCheck, StockAllocationBill])('a remark leaves the quantities of its line as they were stored: %o', (Page) => {
  const page = open(Page, {})
  page.list = [{ gid: 7, mqty: 0.125, qty: 0.125, offsetqty: -0.875 }]
  page.onListItemEdit(0)
  Object.assign(page.editItemCopy, { remark: '散装', _isChanged: true })
  page.onListItemEditOk()
  expect(page.list).toMatchObject([{ remark: '散装', mqty: 0.125, qty: 0.125, offsetqty: -0.875 }])
  page.onListItemEdit(0)
  page.onQtyChanged(0.5, 0.125, page.editItemCopy)
  page.onListItemEditOk()
  expect(page.list[0]!.mqty).toBe(0.5)
})

describe('a transfer', () => {
  it('keeps the chosen unit, adds up a product that is added again, and shows the stock of the store that the goods leave', async () => {
    const page = open(StockAllocationBill, { sinid: 2 })
    page.onListInsert([{ ...box, mqty: 2 }, piece])
    page.onListInsert([box])
    // Boxes and pieces stay on separate lines, as the unit is part of the key: 2 + 1 boxes, and 1
    // piece.
    expect(page.list).toMatchObject([{ muid: 2, mqty: 3 }, { muid: 1, mqty: 1 }])
    expect(page.header.outqty).toBe(4)
    page.onSoutIdChanged({ sid: 1, fullname: 'A' })
    expect(page.list[1]!.real_qty).toBeUndefined()
    // The last request is the one for store 1. Its stock is missing from the lines until then, so
    // that no figure of another store is shown.
    await answerStock(stockCalls().at(-1)!)
    expect(page.list[1]!.real_qty).toBe(10)
  })

  // Each header passes the checks before the one that stops it, so the rows also fix the order of
  // the messages. The cid of 0 replaces the one that the helper sets.
  it.each([
    [{}, '请录入出库仓库!'],
    [{ soutid: 1 }, '请录入入库仓库!'],
    [{ soutid: 1, sinid: 1 }, '出库仓库与入库仓库相同不能调拨!'],
    [{ soutid: 1, sinid: 2, cid: 0 }, '请录入经手人'],
    [{ soutid: 1, sinid: 2 }, '请录入商品!'],
  ])('with the header %o is not sent: %s', async (header, message) => {
    await open(StockAllocationBill, header).save('draft')
    expect([feedback.notice.text, sent()]).toEqual([message, []])
  })
})
