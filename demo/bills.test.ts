// @vitest-environment node
import { expect, test } from 'vitest'
import { toMoney } from './money'
import { CustomerPayment, Delivery, Sale, SaleReturn, Transfer } from './records/bills'
import { must, useBillDesk } from './testing/billdesk'

const desk = useBillDesk()

const CUSTOMER = '海曙区老王五金店'

test('returns of single pieces add up to the money of the sale, however their cents were rounded', async () => {
  // 3 × 18.81 is 56.43, less 1.25 cut off leaves 55.18. A third of that is 18.393…, so the pieces
  // can't all carry the same cents.
  const sold = desk.line('羊角锤', 3, 18.81, 0, { taxedmoney: 55.18, discountmoney: 55.18, cutofftaxedmoney: 1.25 })
  const { billid } = await must(desk.bill('submit', desk.document(Sale, CUSTOMER, [sold])))
  // Delivers the whole sale first, because only delivered goods can be returned.
  await must(desk.bill('post', await must(desk.bill('createbizbill', { billid, billtype: Sale }))))
  const offered = []
  for (const taxedmoney of [18.39, 18.39, 18.4]) {
    // Each round asks for a new return, which must offer the money still left: 55.18, then 55.18 −
    // 18.39 = 36.79, then 36.79 − 18.39 = 18.40. The last piece takes the odd cent.
    const { header, body0: { datasource: [line] }, ...back } = await must(desk.bill('createreturnbill', { frombillid: billid, frombilltype: Sale }))
    offered.push(line.taxedmoney)
    const one = { ...line, mqty: 1, taxedmoney, discountmoney: taxedmoney }
    await must(desk.bill('post', { ...back, header: { ...header, taxedmoney, billmoney: taxedmoney }, body0: { datasource: [one] } }))
  }
  expect(offered).toEqual([55.18, 36.79, 18.4])
})

test('a sale in boxes changes the stock in pieces and what the customer owes; deleting it undoes both', async () => {
  // The later figures are compared with this snapshot, so the test doesn't depend on the stock and
  // debts in the records.
  const before = await desk.figures(CUSTOMER, '羊角锤')
  const { billid } = await must(desk.bill('submit', desk.document(Sale, CUSTOMER, [desk.line('羊角锤', 2, 118.35, 1)], { money1: 100.1, aid1: 5 })))
  // A box holds 6 pieces, so 2 boxes take 12. The customer owes 2 × 118.35 = 236.70 less the
  // 100.10 paid, which is 136.60.
  expect(await desk.figures(CUSTOMER, '羊角锤')).toEqual({ ...before, qty: before.qty - 12, total: toMoney(before.total + 136.6) })

  const { header, body0 } = await must(desk.bill('getfulldata', { billid, billtype: Sale }))
  // Quantities on the bill stay in the unit of the line: 2 boxes, not 12 pieces.
  expect(header).toMatchObject({ status: 20, oldarap: before.total, jremain: 136.6, ifsettled: 1, outqty: 2, canpostedoutqty: 2 })

  // The new line is laid over the stored one, so fields that `desk.line` doesn't set stay as they
  // were.
  body0.datasource[0] = { ...body0.datasource[0], ...desk.line('羊角锤', 1, 118.35, 1) }
  const changed = { billtype: Sale, header: { ...header, taxedmoney: 118.35, billmoney: 118.35 }, body0 }
  expect((await must(desk.bill('modifybill', changed))).billid).toBe(billid)
  // The change replaces the first effect instead of adding to it: 6 pieces in all, and 118.35 −
  // 100.10 = 18.25 owed, because the earlier payment is still in the header.
  expect(await desk.figures(CUSTOMER, '羊角锤')).toEqual({ ...before, qty: before.qty - 6, total: toMoney(before.total + 18.25) })

  await must(desk.bill('canclebill', { billid, billtype: Sale }))
  expect(await desk.figures(CUSTOMER, '羊角锤')).toEqual(before)
})

test('a draft saved again and then posted stays one bill; its copy is another', async () => {
  const before = desk.company.bills.length
  // `attachmentList` and `salepricecontinue` are sent along to show that they aren't stored with
  // the bill, while `erp_bill_inc_id` is.
  const { billid } = await must(desk.bill('save', desk.document(Sale, CUSTOMER, [desk.line('羊角锤', 1, 19.8)], { attachmentList: [1], salepricecontinue: 1, erp_bill_inc_id: 'x' })))
  const { header, body0 } = await must(desk.bill('getfulldata', { billid, billtype: Sale }))
  expect(header).toMatchObject({ erp_bill_inc_id: 'x', status: 10 })
  expect(header).not.toHaveProperty('attachmentList')
  expect(header).not.toHaveProperty('salepricecontinue')
  // The header read back carries the `billid`, by which the stored bill is found and replaced.
  // With a `billid` of 0 this would add a second bill.
  await must(desk.bill('save', { billtype: Sale, header, body0 }))
  expect((await must(desk.bill('submit', { billtype: Sale, header, body0 }))).billid).toBe(billid)
  expect(desk.company.bills).toHaveLength(before + 1)

  // Deletes only the copy. Looking for it afterwards must be refused.
  const copy = await must(desk.bill('copybill', { billid, billtype: Sale }))
  await must(desk.bill('deletebill', { billid: copy.billid, billtype: Sale }))
  expect((await desk.bill('getfulldata', { billid: copy.billid, billtype: Sale })).msg).toBe('单据不存在或已被删除')
})

test.each([[Sale, 'submit'], [SaleReturn, 'post'], [Transfer, 'post']] as const)('a bill of type %i posted from one phone is not posted or saved again from the old copy on another', async (billtype, verb) => {
  // A transfer needs two different stores; the other types keep the store that `desk.document`
  // gives them.
  const stores = billtype === Transfer ? { soutid: 1, sinid: 2 } : {}
  // `billtype` stands after the spread, so it replaces the type of the sale on which the document
  // is modelled.
  const { billid } = await must(desk.bill('save', { ...desk.document(Sale, CUSTOMER, [desk.line('羊角锤', 1, 20)], stores), billtype }))
  // Read while the bill is still a draft: this is the old copy that the second phone keeps.
  const { header, body0 } = await must(desk.bill('getfulldata', { billid, billtype }))
  const paid = { billtype, header: billtype === Transfer ? header : { ...header, money1: 20, aid1: 5 }, body0 }
  await must(desk.bill(verb, paid))
  const before = [await desk.held(5), await desk.figures(CUSTOMER, '羊角锤')]
  // Both refusals, for posting and for saving a draft, contain this word. Accepting either would
  // book the goods twice or take the payment of 20 back.
  for (const again of [verb, 'save']) expect((await desk.bill(again, { billtype, header, body0 })).msg).toContain('记账')
  expect([await desk.held(5), await desk.figures(CUSTOMER, '羊角锤')]).toEqual(before)
})

// The lines are made by functions because this table is evaluated while tests are collected,
// before any setup has run.
test.each([
  ['lowsaleprice_error', 'lowsalepricecontinue', () => desk.line('充电式手电钻', 1, 160)],
  ['lowdiscount_error', 'lowdiscountcontinue', () => desk.line('充电式手电钻', 1, 178, 0, { discount: 85 })],
  ['saleprice_error', 'salepricecontinue', () => desk.line('羊角锤', 1, 0)],
] as const)('a sale refused for its price (%s) is posted once the operator confirms it', async (type, flag, sold) => {
  const asked = desk.document(Sale, CUSTOMER, [sold()])
  // A `billid` of 0 shows that the refused bill was not stored. The reply lists the lines in
  // question, so that the client can name them to the operator.
  expect(await desk.bill('submit', asked)).toMatchObject({ type, data: { header: { billid: 0, billtype: Sale }, body0: [{ gfullname: expect.any(String) }] } })
  // The same document is sent again, with only the flag added to its header.
  await must(desk.bill('submit', { ...asked, header: { ...asked.header, [flag]: 1 } }))
})

test('a sale beyond the stock or the credit limit is refused', async () => {
  const { qty } = await desk.figures(CUSTOMER, '羊角锤')
  // One more than there is, so the sale would bring the book stock to −1.
  const tooMuch = desk.document(Sale, CUSTOMER, [desk.line('羊角锤', qty + 1, 19.8)])
  expect((await desk.bill('submit', tooMuch)).type).toBe('negative_orderstock_error')
  // A draft moves no stock, so it may exceed what there is.
  await must(desk.bill('save', tooMuch))
  // Lifts the check of the book stock for sales only.
  desk.company.settings.AllowNegativeStockOrder = true
  await must(desk.bill('submit', tooMuch))

  // 30 × 189 is 5,670. Paid in full, the sale adds nothing to what the customer owes, and the
  // credit limit no longer matters.
  const onCredit = desk.document(Sale, '宏远水电安装队', [desk.line('BV铜芯电线', 30, 189)])
  expect((await desk.bill('submit', onCredit)).type).toBe('credtlimit_error')
  await must(desk.bill('submit', { ...onCredit, header: { ...onCredit.header, money1: 5670, aid1: 5 } }))
})

// 2024 is a leap year and 2026 isn't, so February 29 exists only in the first. An empty date is
// accepted, while months and days need two digits.
test.each([
  ['2024-02-29', true], ['2026-12-24 08:30:00', true], ['', true], ['2026-02-29', false], ['2026-13-01', false], ['0001-01-01', false], ['NaN-NaN-NaN', false], ['2026-1-5', false],
])('a bill is of a day that there is: "%s"', async (billdate, stored) => {
  const { type } = await desk.bill('save', desk.document(Sale, CUSTOMER, [desk.line('羊角锤', 1, 19.8)], { billdate }))
  expect(type === 'normal').toBe(stored)
})

test('a bill whose money does not add up is refused', async () => {
  // The line comes to 19.80 but the header says 19.90. Even a draft is refused for this.
  expect((await desk.bill('save', desk.document(Sale, CUSTOMER, [desk.line('羊角锤', 1, 19.8)], { billmoney: 19.9 }))).msg).toContain('不符')
})

test('stock, balances and open bills stay right while a sale is delivered in two parts, partly returned and paid', async () => {
  const sku = '室内静音门锁'
  const before = await desk.figures(CUSTOMER, sku)
  const { did } = desk.dealer(CUSTOMER)
  // Gives the id and open amount of each bill that a receipt could settle on that one day, in the
  // order in which they are listed.
  const open = async () => (await must(desk.bill('loaddatalist', {
    conditionparam: { did, billtype: CustomerPayment, begindate: '2026-12-25', enddate: '2026-12-25' }, reportparam: { pagerow: 99 },
  }))).datasource.map(({ frombillid, jremain }: { frombillid: number, jremain: number }) => [frombillid, jremain])

  const { billid } = await must(desk.bill('submit', desk.document(Sale, CUSTOMER, [desk.line(sku, 3, 79.99)])))
  // 3 × 79.99 is 239.97. Posting the sale lowers `qty` at once, while `realqty` waits for the
  // deliveries.
  expect(await desk.figures(CUSTOMER, sku)).toEqual({ qty: before.qty - 3, realqty: before.realqty, total: toMoney(before.total + 239.97) })

  // Returns the prepared bill along with the reply, and doesn't insist on success, since the first
  // delivery below must fail.
  const deliver = async (mqty: number) => {
    const made = await must(desk.bill('createbizbill', { billid, billtype: Sale }))
    made.body0.datasource[0].mqty = mqty
    return { made, reply: await desk.bill('post', made) }
  }
  // 4 pieces are more than the 3 sold. The refused delivery must leave no trace, or the next two
  // would not fit.
  expect((await deliver(4)).reply.type).toBe('error')
  const first = await deliver(1)
  expect(first.reply.type).toBe('normal')
  const second = await deliver(2)
  // The prepared bill offers 3 − 1 = 2 pieces, whatever quantity is then written on it.
  expect(second.made.body0.datasource[0]).toMatchObject({ canpostedoutqty: 2 })
  expect(await desk.figures(CUSTOMER, sku)).toMatchObject({ qty: before.qty - 3, realqty: before.realqty - 3 })
  // Everything is delivered, so a further delivery has no lines.
  expect((await must(desk.bill('createbizbill', { billid, billtype: Sale }))).body0.datasource).toEqual([])
  expect((await desk.bill('canclebill', { billid, billtype: Sale })).msg).toContain('已有收发货')

  const returned = await must(desk.bill('createreturnbill', { frombillid: billid, frombilltype: Sale }))
  const [back] = returned.body0.datasource
  // `back` is the line inside `returned`, so changing it here also changes the bill posted below.
  Object.assign(back, { mqty: 1, taxedmoney: 79.99, discountmoney: 79.99 })
  const { billid: returnid } = await must(desk.bill('post', { ...returned, header: { ...returned.header, taxedmoney: 79.99, billmoney: 79.99 } }))
  // A return needs no delivery of its own: both stocks rise by 1 at once. The debt falls to 239.97
  // − 79.99 = 159.98.
  expect(await desk.figures(CUSTOMER, sku)).toEqual({ qty: before.qty - 2, realqty: before.realqty - 2, total: toMoney(before.total + 159.98) })
  // The return is listed as a bill of its own with a positive amount; it isn't taken off the sale.
  expect(await open()).toEqual([[billid, 239.97], [returnid, 79.99]])

  const settle = (frombillid: number, totalmoney: number, cutofftotal = 0) => ({ frombillid, totalmoney, cutofftotal })
  const receipt = (money1: number, lines: object[]) =>
    ({ billtype: CustomerPayment, header: { billid: 0, did, cid: 1, aid1: 5, money1, taxedmoney: money1 }, body0: { datasource: lines } })
  // 240 is 0.03 more than the sale leaves open.
  expect((await desk.bill('post', receipt(240, [settle(billid, 240)]))).type).toBe('error')
  const cash = await desk.held(5)
  // 239.89 paid and 0.08 waived settle the 239.97 of the sale, and the return is settled with a
  // minus sign. The cash is 239.89 − 79.99 = 159.90: the waived amount reaches no account.
  const paid = await must(desk.bill('post', receipt(159.9, [settle(billid, 239.89, 0.08), settle(returnid, -79.99)])))
  // The lines of the receipt keep showing what was open before it, although both bills are settled
  // now.
  expect((await must(desk.bill('getfulldata', paid))).body0.datasource).toMatchObject([{ jremain: 239.97 }, { jremain: -79.99 }])
  expect(await desk.figures(CUSTOMER, sku)).toMatchObject({ total: before.total })
  expect(await desk.held(5)).toBe(toMoney(cash + 159.9))
  expect(await open()).toEqual([])

  const related = await must(desk.bill('getrelationdatalist', { conditionparam: { billid, billtype: Sale }, reportparam: {} }))
  // The latest comes first, the reverse of the order in which they were posted.
  expect(related.datasource.map((row: { billtype: number }) => row.billtype)).toEqual([CustomerPayment, SaleReturn, Delivery, Delivery])
})

test('only delivered goods can be returned, and a delivered sale keeps its store', async () => {
  const sold = desk.document(Sale, CUSTOMER, [desk.line('羊角锤', 3, 20)])
  const { billid } = await must(desk.bill('submit', sold))
  // A function, because the same request must give different answers as goods are delivered and
  // returned.
  const makeReturn = () => desk.bill('createreturnbill', { frombillid: billid, frombilltype: Sale })
  expect((await makeReturn()).msg).toBe('该单据的商品尚未发货，不能退货')

  const made = await must(desk.bill('createbizbill', { billid, billtype: Sale }))
  made.body0.datasource[0].mqty = 1
  const delivery = await must(desk.bill('post', made))
  const { header, body0 } = await must(desk.bill('getfulldata', { billid, billtype: Sale }))
  // The one piece already left the first store, so the sale can't move to another.
  expect((await desk.bill('modifybill', { billtype: Sale, header: { ...header, soutid: 2 }, body0 })).msg).toContain('更换仓库')

  const back = await must(makeReturn())
  // Only 1 of the 3 pieces is delivered, so the return offers 1 piece for 20, not the whole sale.
  expect(back.body0.datasource).toMatchObject([{ mqty: 1, taxedmoney: 20 }])
  // The money is raised to 2 × 20 = 40 along with the quantity, so that the quantity is the only
  // thing wrong.
  const tooMuch = { ...back, header: { ...back.header, taxedmoney: 40, billmoney: 40 }, body0: { datasource: [{ ...back.body0.datasource[0], mqty: 2, taxedmoney: 40 }] } }
  expect((await desk.bill('post', tooMuch)).msg).toContain('退货数量超过')
  await must(desk.bill('post', back))
  expect((await makeReturn()).msg).toBe('该单据的商品已全部退货')
  // Without the delivery, 1 piece would be returned and none delivered.
  expect((await desk.bill('canclebill', { ...delivery, billtype: Delivery })).msg).toContain('退货数量超过')
})

test('the draft of a receipt, or the copy of an old one, shows what the customer owes today', async () => {
  const { did } = desk.dealer(CUSTOMER)
  // The `artotal` sent is deliberately absurd, to show that the client's figure isn't used. A
  // receipt may have no lines.
  const receipt = { billtype: CustomerPayment, header: { billid: 0, did, cid: 1, aid1: 5, money1: 10, taxedmoney: 10, artotal: 99_999 }, body0: { datasource: [] } }
  const draft = await must(desk.bill('save', receipt))
  const copy = await must(desk.bill('copybill', await must(desk.bill('post', receipt))))
  const { total } = await desk.figures(CUSTOMER, '羊角锤')
  // The draft was saved before the other receipt took 10 off the debt, yet must show the balance
  // after it.
  for (const bill of [draft, copy]) expect((await must(desk.bill('getfulldata', bill))).header.artotal).toBe(total)
})

test('while deliveries are switched off, goods leave the store with the sale; switching them on later changes nothing for it', async () => {
  desk.company.settings.EnableReceiveAndDeliveryByEnterprice = false
  const before = await desk.figures(CUSTOMER, '羊角锤')
  const { billid } = await must(desk.bill('submit', desk.document(Sale, CUSTOMER, [desk.line('羊角锤', 4, 19.8)])))
  // Switched back before the figures are read: they must follow what the bill recorded when it was
  // posted, not today's setting.
  desk.company.settings.EnableReceiveAndDeliveryByEnterprice = true
  expect(await desk.figures(CUSTOMER, '羊角锤')).toMatchObject({ qty: before.qty - 4, realqty: before.realqty - 4 })
  expect((await must(desk.bill('getfulldata', { billid, billtype: Sale }))).header.canpostedoutqty).toBe(0)
})

test('an order from the online shop becomes a sale only once', async () => {
  // Status 11 is an order that has not been received yet.
  const order = desk.company.bills.find(({ header }) => header.status === 11)!
  const { billid, billtype } = order.header
  // The reply names the sale that was made, which is read back on the next line.
  const sale = await must(desk.bill('receiveorder', { billid, billtype, fromsys: 1 }))
  expect((await must(desk.bill('getfulldata', sale))).header).toMatchObject({ status: 20, fromsys: 0, billmoney: order.header.billmoney })
  expect((await desk.bill('receiveorder', { billid, billtype, fromsys: 1 })).type).toBe('error')
})

test('a sale in boxes is delivered at the rate at which it was sold', async () => {
  const before = await desk.figures(CUSTOMER, '羊角锤')
  const { billid } = await must(desk.bill('submit', desk.document(Sale, CUSTOMER, [desk.line('羊角锤', 1, 118.35, 1)])))
  // The box held 6 pieces when it was sold. Changing the product to 12 must not make the delivery
  // take 12.
  desk.goods('羊角锤').units[1]!.unitrate = 12
  await must(desk.bill('post', await must(desk.bill('createbizbill', { billid, billtype: Sale }))))
  expect(await desk.figures(CUSTOMER, '羊角锤')).toMatchObject({ qty: before.qty - 6, realqty: before.realqty - 6 })
})

// The goods cost 135.83. From 200 in one payment, 64.17 is change. From two payments of 100, the
// first counts in full and the second for 35.83.
test.each([
  [{ money1: 200 }, { money1: 135.83, money2: 0 }],
  [{ money1: 100, money2: 100 }, { money1: 100, money2: 35.83 }],
])('a posted sale says what was paid without the change, which doesn\'t pay for goods that are added later: %j', async (given, booked) => {
  const before = await desk.held(5)
  const sold = desk.line('羊角锤', 1, 135.83)
  // Both payments go to account 5, so its balance alone shows what was kept.
  const { billid } = await must(desk.bill('submit', desk.document(Sale, CUSTOMER, [sold], { aid1: 5, aid2: 5, ...given })))
  const { header } = await must(desk.bill('getfulldata', { billid, billtype: Sale }))
  expect(header).toMatchObject(booked)

  // The booked header is sent back with goods for 20 more, which makes 155.83 − 135.83 = 20 open.
  // Had the full 200 been stored, the change would have covered them.
  await must(desk.bill('modifybill', desk.document(Sale, CUSTOMER, [sold, desk.line('羊角锤', 1, 20)], { ...header, taxedmoney: 155.83, billmoney: 155.83 })))
  expect((await must(desk.bill('getfulldata', { billid, billtype: Sale }))).header.jremain).toBe(20)
  expect(await desk.held(5)).toBe(toMoney(before + 135.83))
})
