import { billKinds, isGoodsBill, isPosted, Purchase, Sale } from '../records/bills'
import type { Company } from '../records/company'
import type { Goods, GoodsUnit } from '../records/goods'
import { toPrice } from '../records/settings'
import type { Sku } from '../records/sku'

/** The last price of a product that was agreed with a customer or a supplier. */
interface PriceTrace extends Required<Sku> {
  id: string
  did: number
  uid: number
  price: number
  deal1name: string
  deal2name: string
  billid: number
}

const traceId = (did: number, { gid, deal1id = 0, deal2id = 0 }: Sku, uid: number) => [did, gid, uid, deal1id, deal2id].join('_')

/** The last prices on posted purchases or sales, by trace id. A deleted trace comes back with the next bill that has a price. */
export function priceTraces({ bills, forgottenprices }: Company, buying: boolean, did?: number): Map<string, PriceTrace> {
  const traces = new Map<string, PriceTrace>()
  for (const bill of bills) {
    const { header } = bill
    if (did && header.did !== did || bill.billtype !== (buying ? Purchase : Sale) || !isPosted(bill) || !isGoodsBill(bill)) continue
    for (const { gid, muid, deal1id, deal1name, deal2id, deal2name, mprice, isgift } of bill.body0.datasource) {
      const id = traceId(header.did, { gid, deal1id, deal2id }, muid)
      if (isgift || !mprice || header.billid <= (forgottenprices.get(id) ?? 0)) continue
      traces.set(id, { id, did: header.did, gid, deal1id, deal1name, deal2id, deal2name, uid: muid, price: mprice, billid: header.billid })
    }
  }
  return traces
}

/**
 * The prices on a type of bill for one customer or supplier: the last price agreed with them or, if there is none, the price
 * of the customer's level or the product's purchase price.
 */
export class PriceList {
  readonly buying: boolean
  private readonly last: Map<string, PriceTrace>
  private readonly level: Company['levels'][number] | undefined

  constructor(private readonly company: Company, private readonly did: number, billtype: number) {
    const { dealers, levels, settings } = company
    const dealer = dealers.find(row => row.did === did)
    this.buying = (billKinds[billtype]?.dealers ?? dealer?.groupid) === 2
    this.level = levels.find(row => row.dealertypeid === dealer?.dealertypeid)
    const traced = dealer && settings[this.buying ? 'support_buy_price_trace' : 'support_price_trace']
    this.last = traced ? priceTraces(company, this.buying, did) : new Map()
  }

  /** The price for one of this unit. */
  price({ gid }: Goods, unit: GoodsUnit, { deal1id, deal2id }: { deal1id?: number, deal2id?: number } = {}) {
    return this.last.get(traceId(this.did, { gid, deal1id, deal2id }, unit.uid))?.price ?? (this.buying ? unit.prebuyprice : this.levelPrice(gid, unit))
  }

  private levelPrice(gid: number, unit: GoodsUnit) {
    const { salepricetype, discount = 1 } = this.level ?? {}
    const base = salepricetype === '1'
      ? unit.retailprice
      : salepricetype === '3'
        ? unit.prebuyprice
        : salepricetype === '13'
          ? this.lastPaid(gid, unit)
          : unit.presaleprice
    return toPrice(base * discount, this.company.settings)
  }

  /** The price for one of this unit on the last purchase from any supplier. */
  private lastPaid(gid: number, { uid, prebuyprice }: GoodsUnit) {
    for (const bill of [...this.company.bills].reverse()) {
      if (bill.billtype !== Purchase || !isPosted(bill) || !isGoodsBill(bill)) continue
      const line = bill.body0.datasource.find(row => row.gid === gid && row.muid === uid && !row.isgift)
      if (line) return line.mprice
    }
    return prebuyprice
  }
}
