/*
 * Makes up sales, online orders and returns from the products, customers and stock that the desk
 * holds at that moment. `sell` serves finished sales and, when given header fields, unfinished
 * ones, which are neither paid nor delivered. A sale is filed before it is delivered, since the
 * delivery is made from the filed bill. Returns start from an earlier posted sale and take their
 * header and line from it.
 */
import { madeFrom } from '../books/followups'
import { isGoodsBill, isPosted, Sale, SaleReturn, Waiting, type Bill, type BillHeader, type GoodsLine } from '../records/bills'
import { dealerFields } from '../records/dealers'
import { goodsLine } from '../records/lines'
import { toPrice } from '../records/settings'
import { goodsTotals } from '../records/totals'
import { deliver } from './delivering'
import type { Desk } from './desk'

export function sell(desk: Desk, unfinished?: Partial<BillHeader>) {
  const { dice, company, stores } = desk
  // An operator may post an unfinished bill later. The customer's credit limit must not prevent that.
  const customer = dice.pick(unfinished ? desk.customers.filter(({ creditlimit }) => !creditlimit) : desk.customers)
  const level = company.levels.find(row => row.dealertypeid === customer.dealertypeid)
  const wholesale = level?.salepricetype === '2'
  // Retail customers buy from the second store, wholesale ones mostly from the first. A company
  // with a single store uses that one.
  const store = stores[wholesale && dice.chance(0.7) ? 0 : 1] ?? stores[0]!
  const lines: GoodsLine[] = []
  // Counts attempts, not lines: a skipped product isn't replaced, so a sale can end up with fewer
  // lines or none.
  for (let wanted = dice.between(1, wholesale ? 5 : 3); wanted > 0; wanted--) {
    const item = dice.pick(desk.items)
    const unit = wholesale && dice.chance(0.2) ? item.goods.units.at(-1)! : item.goods.units[0]!
    const mprice = wholesale ? toPrice(unit.presaleprice * level.discount, company.settings) : unit.retailprice
    const worth = wholesale ? dice.between(120, 900) : dice.between(20, 120)
    // Takes at most half of the stock, in whole units. Goods worth 500 at 30 each would be 17, but
    // 40 pieces in stock and 6 to a unit allow only 3.
    const qty = Math.min(Math.max(1, Math.round(worth / mprice)), Math.floor(desk.available(item, store) / 2 / unit.unitrate))
    // Stock moves when the bill is filed, so a second line of the same variant would be measured
    // against stock that the first has claimed.
    if (qty < 1 || lines.some(line => line.gid === item.gid)) continue
    lines.push(goodsLine(item.goods, unit, store, qty, mprice, desk.ledger.cost(item.gid), item))
  }
  if (!lines.length) return
  const { billmoney } = goodsTotals(Sale, lines)
  // Types 0 and 1 pay at once, type 2 half of the time, type 3 in 15 of 100 cases. A sale beyond
  // the credit limit is paid at once, too.
  const paysNow = dice.chance([1, 1, 0.5, 0.15][customer.dealertypeid] ?? 0.5) || !desk.givesCredit(customer, billmoney)
  // `unfinished` is spread last, and `file` spreads the header over its defaults, so a status
  // given here replaces `Posted`.
  const bill = desk.file(Sale, desk.clerk(customer.defaultclerk), {
    ...dealerFields(customer), soutid: store.sid, soutfullname: store.fullname,
    ...(paysNow && !unfinished ? desk.paid(dice.pick(['10101', '10202', '10203']), billmoney) : {}),
    ...unfinished,
  }, lines) as Bill<GoodsLine>
  // Customers who pay at the counter take all products with them.
  if (!unfinished && (paysNow || dice.chance(0.9))) deliver(desk, bill, paysNow || dice.chance(0.9) ? 1 : 0.5)
}

/** A customer orders in the online shop: a sale that waits for somebody to accept it. */
export function orderOnline(desk: Desk) {
  sell(desk, { status: Waiting, fromsys: 1, profileid: desk.company.profileid, remark: '请上午送到' })
}

/** A customer returns a part of a recent sale. */
export function takeBack(desk: Desk) {
  // Filtered before it is cut: the last 40 posted sales, however many other bills lie between
  // them.
  const sales = desk.company.bills.filter(bill => bill.billtype === Sale && isPosted(bill)).slice(-40)
  if (!sales.length) return
  const sale = desk.dice.pick(sales)
  const store = desk.stores.find(row => row.sid === sale.header.soutid)
  if (!isGoodsBill(sale) || !store) return
  const [line] = sale.body0.datasource
  if (!line) return
  const returnable = desk.followUps.returnableOf(sale, line)
  if (returnable < 1) return
  // A quarter comes back, but at least one: 2 of 10, 1 of 3.
  const { header, lines } = madeFrom(sale, SaleReturn, [desk.followUps.returnPart(line, Math.max(1, Math.floor(returnable / 4)))])
  desk.file(SaleReturn, desk.clerk(sale.header.cid), {
    ...header, isreturn: 1, remark: desk.dice.pick(['规格买错', '外包装破损', '工地用剩退回']),
    ...(sale.header.money1 ? desk.paid('10101', header.billmoney!) : {}),
  }, lines)
}
