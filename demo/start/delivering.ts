import { deliveryOf, madeFrom, type Part } from '../books/followups'
import { isGoodsBill, type Bill, type GoodsLine } from '../records/bills'
import type { Desk } from './desk'

/** Delivers a sale or receives a purchase, with this share of each line's quantity. */
export function deliver(desk: Desk, order: Bill<GoodsLine>, share = 1) {
  move(desk, order, order.body0.datasource.map(line => ({ line, taken: 0, mqty: Math.floor(line.mqty * share) })))
}

/** Delivers or receives the rest of earlier bills. Some wait for another day. */
export function deliverRest(desk: Desk) {
  const { followUps } = desk
  for (const bill of desk.company.bills.slice(-200)) {
    if (!isGoodsBill(bill) || !followUps.ofOrder(bill).open || desk.dice.chance(0.4)) continue
    move(desk, bill, bill.body0.datasource.map(line =>
      ({ line, taken: followUps.deliveredOf(line), mqty: followUps.openOf(bill, line) })))
  }
}

function move(desk: Desk, order: Bill<GoodsLine>, parts: Part[]) {
  const moved = parts.filter(({ mqty }) => mqty > 0)
  if (!order.bydelivery || !moved.length) return
  const { header, lines } = madeFrom(order, deliveryOf[order.billtype]!, moved)
  desk.file(deliveryOf[order.billtype]!, desk.staff('仓管'), header, lines)
}
