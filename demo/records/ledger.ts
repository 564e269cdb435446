/*
 * Replays goods movements to find the stock per store and one average cost per product across all
 * stores. The constructor enters opening stock first, then the bills in array order; the order
 * matters because a bill can take its cost from the balance that earlier ones left. Later calls of
 * post continue from that state.
 */
import {
  isGoodsBill, isPosted, Purchase, PurchaseReturn, Sale, SaleReturn, StockCheck, Transfer,
  type Bill, type BillHeader, type GoodsLine,
} from './bills'
import type { Company } from './company'

interface Movement { sid: number, qty: number }

/** Where a line's goods go, in base units. */
function movements(header: BillHeader, line: GoodsLine): Movement[] {
  const out = { sid: header.soutid, qty: -line.qty }
  const into = { sid: header.sinid, qty: line.qty }
  switch (header.billtype) {
    case Sale: case PurchaseReturn: return [out]
    case Purchase: case SaleReturn: return [into]
    case Transfer: return [out, into]
    case StockCheck: return [{ sid: header.sinid, qty: line.offsetqty ?? 0 }]
    default: return []
  }
}

/** Stock and average cost, as opening stock and posted bills make them. */
export class Ledger {
  private readonly stock = new Map<string, number>()
  private readonly worth = new Map<number, { qty: number, money: number }>()

  constructor(private readonly company: Company) {
    for (const goods of company.goods) {
      for (const { sid, initqty } of goods.initstock) this.move(goods.gid, sid, initqty, this.presetCost(goods.gid))
    }
    for (const bill of company.bills) this.post(bill)
  }

  post(bill: Bill) {
    if (!isPosted(bill) || !isGoodsBill(bill)) return
    for (const line of bill.body0.datasource) {
      // The average is read before the line moves anything, so the two halves of a transfer cancel
      // out in worth. With 10 units worth 50, buying 10 for 70 gives 20 worth 120, and a sale then
      // takes out 6 each.
      const cost = bill.billtype === Purchase ? line.discountmoney / line.qty : this.cost(line.gid)
      for (const { sid, qty } of movements(bill.header, line)) this.move(line.gid, sid, qty, cost)
    }
  }

  /** In one store, or in all of them. */
  qty(gid: number, sid?: number) {
    return sid === undefined ? this.worth.get(gid)?.qty ?? 0 : this.stock.get(`${gid}_${sid}`) ?? 0
  }

  /** Of one base unit. */
  cost(gid: number) {
    const worth = this.worth.get(gid)
    // At a quantity of 0 or below there is no usable average, so the preset price steps in.
    return worth && worth.qty > 0 ? worth.money / worth.qty : this.presetCost(gid)
  }

  private presetCost(gid: number) {
    return this.company.goods.find((goods) => goods.gid === gid)?.units[0]?.prebuyprice ?? 0
  }

  /**
   * Both maps change together, which keeps a product's total equal to the sum over its stores.
   */
  private move(gid: number, sid: number, qty: number, cost: number) {
    const key = `${gid}_${sid}`
    this.stock.set(key, (this.stock.get(key) ?? 0) + qty)
    const worth = this.worth.get(gid) ?? { qty: 0, money: 0 }
    this.worth.set(gid, { qty: worth.qty + qty, money: worth.money + qty * cost })
  }
}
