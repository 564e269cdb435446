import { deliveryOf, FollowUps, madeFrom, returnOf, type Part } from '../books/followups'
import { Ledger } from '../books/ledger'
import { dayText, timeText } from '../dates'
import { text, type Fields } from '../fields'
import { needEnable, type Call } from '../method'
import { tidyQty } from '../money'
import {
  Cancelled, Draft, isGoodsBill, isPosted, isSettlement, newBill, Sale, StockCheck, Waiting, type Bill, type GoodsLine,
} from '../records/bills'
import type { Company } from '../records/company'
import { fileBill } from '../records/filing'
import { Refusal } from '../refusal'
import { findBill, post } from './booking'
import { withOffset } from './lines'
import { fullData } from './view'

/** A new bill made from a posted one. It isn't stored yet. */
function prepare(call: Call, order: Bill, billtype: number | undefined, partOf: (line: GoodsLine, followUps: FollowUps) => Part, more = {}) {
  const { company, operator, state } = call
  if (!billtype || !isGoodsBill(order) || !isPosted(order)) throw new Refusal('只能由已记账的销售单或采购单生成')
  needEnable(call, billtype)
  const followUps = new FollowUps(company)
  const parts = order.body0.datasource.map(line => partOf(line, followUps)).filter(({ mqty }) => mqty > 0)
  const { header, lines } = madeFrom(order, billtype, parts)
  return newBill(billtype, { ...header, billdate: dayText(state.now()), cid: operator.cid, cfullname: operator.fullname, ...more }, lines)
}

/** The delivery or goods receipt for what is still open on an order. */
export function makeDelivery(call: Call) {
  const order = findBill(call, call.data.billid, call.data.billtype)
  const bill = prepare(call, order, deliveryOf[order.billtype], (line, followUps) =>
    ({ line, taken: followUps.deliveredOf(line), mqty: followUps.openOf(order, line) }))
  const made = fullData(call, bill)
  // The books don't count sold goods any more, so what can be delivered is the stock on the shelves.
  return { ...made, body0: { datasource: (made.body0.datasource as Fields[]).map(line => ({ ...line, realqty: line.real_qty })) } }
}

/** Takes stores that were deleted since off a new bill, which must not move goods there. Without another one, the operator chooses. */
function leaveDeletedStores({ stores }: Company, { header }: Bill, { sid, fullname } = { sid: 0, fullname: '' }) {
  for (const side of ['sout', 'sin'] as const) {
    const isDeleted = stores.some(store => store.flag && store.sid === header[`${side}id`])
    if (isDeleted) Object.assign(header, { [`${side}id`]: sid, [`${side}fullname`]: fullname })
  }
}

/** The return of what was delivered or received, and not returned yet. */
export function makeReturn(call: Call) {
  const order = findBill(call, call.data.frombillid, call.data.frombilltype)
  const bill = prepare(call, order, returnOf[order.billtype], (line, followUps) =>
    followUps.returnPart(line, followUps.returnableOf(order, line)), { isreturn: 1 })
  if (!bill.body0.datasource.length) {
    const isMoved = isGoodsBill(order) && new FollowUps(call.company).ofOrder(order).posted
    throw new Refusal(isMoved ? '该单据的商品已全部退货' : `该单据的商品尚未${order.billtype === Sale ? '发货' : '收货'}，不能退货`)
  }
  // Nobody can choose the store of a return.
  leaveDeletedStores(call.company, bill, call.company.stores.find(({ flag }) => !flag))
  return fullData(call, bill)
}

function shopOrder(call: Call) {
  const order = findBill(call, call.data.billid, call.data.billtype)
  needEnable(call, order.billtype)
  if (order.header.status !== Waiting || !order.header.fromsys) throw new Refusal('该商城订单已处理')
  return order
}

/** Turns an order of the online shop into a regular sale at the prices that the shop agreed to. */
export function receiveOrder(call: Call) {
  const { company } = call
  const order = shopOrder(call)
  const sale = structuredClone(order)
  Object.assign(sale.header, { billid: 0, billcode: '', fromsys: 0, profileid: '' })
  const agreed = { lowsalepricecontinue: 1, lowdiscountcontinue: 1, salepricecontinue: 1 }
  const { header } = post(call, sale, undefined, agreed)
  company.bills = company.bills.filter(bill => bill !== order)
  return { billid: header.billid, billtype: order.billtype }
}

export function refuseOrder(call: Call) {
  const { header } = shopOrder(call)
  header.status = Cancelled
  const reason = text(call.data.reason).trim()
  if (reason) header.remark = [header.remark, `驳回原因：${reason}`].filter(Boolean).join('；')
  return { success: true }
}

/** Compares a copied stock check with the stock of today, which the first check has changed. */
function recount(company: Company, { header, body0 }: Bill<GoodsLine>) {
  const ledger = new Ledger(company)
  body0.datasource = body0.datasource.map(line => withOffset({ ...line, paperqty: tidyQty(ledger.stock(line, header.sinid).shelf / line.qtyrate) }))
}

const unlinked = { frombillid: 0, frombillcode: '', orderbillid: 0, orderbillcode: '', orderbilltype: 0, isreturn: 0 }

/** Stores a copy of a bill as a draft of today, without what was paid on the bill or settled by it. */
export function copy(call: Call) {
  const { company, state, data } = call
  const known = findBill(call, data.billid, data.billtype)
  needEnable(call, known.billtype)
  const now = state.now()
  const bill = structuredClone(known)
  delete bill.bydelivery
  delete bill.setscost
  Object.assign(bill.header, {
    ...unlinked, billid: 0, billcode: '', status: Draft, billdate: dayText(now), createtime: timeText(now),
    print_count: 0, fromsys: 0, opid: call.operator.cid, attachment: '',
  })
  leaveDeletedStores(company, bill)
  if (isSettlement(bill)) Object.assign(bill, { body0: { datasource: [] } }).header.cutoffmoney = 0
  if (isGoodsBill(bill)) {
    Object.assign(bill.header, { money1: 0, money2: 0 })
    for (const line of bill.body0.datasource) line.frombilldetailid = 0
    if (bill.billtype === StockCheck) recount(company, bill)
  }
  return fileBill(company, bill)
}
