import { sumQty, tidyQty } from '../money'
import {
  billKinds, Delivery, GoodsReceipt, isGoodsBill, isPosted, Purchase, PurchaseReturn, Sale, SaleReturn, type Bill, type BillHeader,
  type GoodsLine,
} from '../records/bills'
import type { Company } from '../records/company'
import { partOfLine } from '../records/lines'
import { goodsTotals } from '../records/totals'

export const deliveryOf: Record<number, number> = { [Sale]: Delivery, [Purchase]: GoodsReceipt }
export const returnOf: Record<number, number> = { [Sale]: SaleReturn, [Purchase]: PurchaseReturn }

export const storeOf = ({ billtype, header }: Bill) => billKinds[billtype]!.store === 'sout'
  ? { sid: header.soutid, sfullname: header.soutfullname }
  : { sid: header.sinid, sfullname: header.sinfullname }

const storeFields = (billtype: number, sid: number, sfullname: string): Partial<BillHeader> =>
  billKinds[billtype]!.store === 'sout' ? { soutid: sid, soutfullname: sfullname } : { sinid: sid, sinfullname: sfullname }

export interface Part { line: GoodsLine, taken: number, mqty: number }

/** A bill made from another: its delivery, its goods receipt or its return. */
export function madeFrom(order: Bill<GoodsLine>, billtype: number, parts: Part[]) {
  const { header } = order
  const { sid, sfullname } = storeOf(order)
  const lines = parts.map(({ line, taken, mqty }): GoodsLine =>
    ({ ...partOfLine(line, taken, mqty), billdetailid: 0, frombilldetailid: line.billdetailid }))
  const made: Partial<BillHeader> = {
    did: header.did, dfullname: header.dfullname, contactor: header.contactor, phone: header.phone, addr: header.addr,
    ...storeFields(billtype, sid, sfullname), ...goodsTotals(billtype, lines),
    frombillid: header.billid, frombillcode: header.billcode,
    orderbillid: header.billid, orderbillcode: header.billcode, orderbilltype: order.billtype,
  }
  return { header: made, lines }
}

/** What became of the lines of posted sales and purchases since then, in the units of those lines. */
export class FollowUps {
  private readonly delivered = new Map<number, number>()
  private readonly returned = new Map<number, number>()

  constructor({ bills }: Pick<Company, 'bills'>) {
    for (const bill of bills) this.post(bill)
  }

  post(bill: Bill) {
    const counted = [Delivery, GoodsReceipt].includes(bill.billtype)
      ? this.delivered
      : [SaleReturn, PurchaseReturn].includes(bill.billtype) ? this.returned : undefined
    if (!counted || !isPosted(bill) || !isGoodsBill(bill)) return
    for (const { frombilldetailid, qty } of bill.body0.datasource) {
      if (frombilldetailid) counted.set(frombilldetailid, (counted.get(frombilldetailid) ?? 0) + qty)
    }
  }

  deliveredOf = ({ billdetailid, qtyrate }: GoodsLine) => tidyQty((this.delivered.get(billdetailid) ?? 0) / qtyrate)

  returnedOf = ({ billdetailid, qtyrate }: GoodsLine) => tidyQty((this.returned.get(billdetailid) ?? 0) / qtyrate)

  /** What customers, or the company itself, can still send back: nothing that is yet to be delivered or received. */
  returnableOf(bill: Bill, line: GoodsLine) {
    return tidyQty((bill.bydelivery ? this.deliveredOf(line) : line.mqty) - this.returnedOf(line))
  }

  /** Still to be delivered or received; nothing where the goods went along with the bill. */
  openOf(bill: Bill, line: GoodsLine) {
    return bill.bydelivery && isPosted(bill) ? tidyQty(line.mqty - this.deliveredOf(line)) : 0
  }

  ofOrder(bill: Bill<GoodsLine>) {
    const lines = bill.body0.datasource
    const open = sumQty(lines.map(line => this.openOf(bill, line)))
    const posted = isPosted(bill) ? tidyQty(sumQty(lines.map(line => line.mqty)) - open) : 0
    return { posted, open, ifposted: !open ? 2 : posted ? 1 : 0 }
  }
}
