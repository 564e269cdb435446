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

/**
 * The quantity (`mqty`) of a line that a delivery, a goods receipt or a return takes; earlier ones took `taken`. `earlier`
 * holds the lines of earlier returns.
 */
export interface Part { line: GoodsLine, taken: number, mqty: number, earlier?: GoodsLine[] }

/** The header and the lines of a bill made from another: of its delivery, its goods receipt or its return. */
export function madeFrom(order: Bill<GoodsLine>, billtype: number, parts: Part[]) {
  const { header } = order
  const { sid, sfullname } = storeOf(order)
  const lines = parts.map(({ line, taken, mqty, earlier }): GoodsLine =>
    ({ ...partOfLine(line, taken, mqty, earlier), billdetailid: 0, frombilldetailid: line.billdetailid }))
  const made: Partial<BillHeader> = {
    did: header.did, dfullname: header.dfullname, contactor: header.contactor, phone: header.phone, addr: header.addr,
    ...storeFields(billtype, sid, sfullname), ...goodsTotals(billtype, lines),
    frombillid: header.billid, frombillcode: header.billcode,
    orderbillid: header.billid, orderbillcode: header.billcode, orderbilltype: order.billtype,
  }
  return { header: made, lines }
}

const inUnit = (lines: GoodsLine[] = [], qtyrate: number) => tidyQty(sumQty(lines.map(({ qty }) => qty)) / qtyrate)

/** How much of each line of sales and purchases has been delivered, received or returned, in the line's unit. */
export class FollowUps {
  private readonly delivered = new Map<number, GoodsLine[]>()
  private readonly returned = new Map<number, GoodsLine[]>()

  constructor({ bills }: Pick<Company, 'bills'>) {
    for (const bill of bills) this.post(bill)
  }

  post(bill: Bill) {
    const counted = [Delivery, GoodsReceipt].includes(bill.billtype)
      ? this.delivered
      : [SaleReturn, PurchaseReturn].includes(bill.billtype) ? this.returned : undefined
    if (!counted || !isPosted(bill) || !isGoodsBill(bill)) return
    for (const line of bill.body0.datasource) {
      if (line.frombilldetailid) counted.set(line.frombilldetailid, [...counted.get(line.frombilldetailid) ?? [], line])
    }
  }

  deliveredOf = ({ billdetailid, qtyrate }: GoodsLine) => inUnit(this.delivered.get(billdetailid), qtyrate)

  returnedOf = ({ billdetailid, qtyrate }: GoodsLine) => inUnit(this.returned.get(billdetailid), qtyrate)

  /** This quantity of a line as the part that a new return takes. */
  returnPart = (line: GoodsLine, mqty: number): Part =>
    ({ line, taken: this.returnedOf(line), mqty, earlier: this.returned.get(line.billdetailid) })

  /** The quantity that can still be returned: what has been delivered or received, less earlier returns. */
  returnableOf(bill: Bill, line: GoodsLine) {
    return tidyQty((bill.bydelivery ? this.deliveredOf(line) : line.mqty) - this.returnedOf(line))
  }

  /** The quantity still to be delivered or received; 0 if the products were handed over with the bill itself. */
  openOf(bill: Bill, line: GoodsLine) {
    return bill.bydelivery && isPosted(bill) ? tidyQty(line.mqty - this.deliveredOf(line)) : 0
  }

  /** The delivered (or received) and the open quantity of a whole bill. `ifposted`: 0 nothing delivered, 1 a part, 2 nothing open. */
  ofOrder(bill: Bill<GoodsLine>) {
    const lines = bill.body0.datasource
    const open = sumQty(lines.map(line => this.openOf(bill, line)))
    const posted = isPosted(bill) ? tidyQty(sumQty(lines.map(line => line.mqty)) - open) : 0
    return { posted, open, ifposted: !open ? 2 : posted ? 1 : 0 }
  }
}
