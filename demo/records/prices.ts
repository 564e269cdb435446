/*
 * Works out the price of goods for one dealer and one type of bill. The constructor settles
 * whether the company is buying or selling, finds the dealer's level and, if the setting allows,
 * reads the posted bills once to remember the last prices. `price` then looks there first and
 * falls back to the purchase price or the level's price. Bills added later do not reach the
 * remembered prices.
 */
import { toMoney } from '../money'
import { billKinds, isGoodsBill, isPosted, Purchase, Sale } from './bills'
import type { Company } from './company'
import type { Goods, GoodsUnit } from './goods'

const traceKey = (gid: number, uid: number, deal1id = 0, deal2id = 0) => [gid, uid, deal1id, deal2id].join('_')

/** What one dealer pays, or asks, on bills of a kind: the last price, else that of his level, else the list's. */
export class PriceList {
  readonly buying: boolean
  private readonly last = new Map<string, number>()
  private readonly level: Company['levels'][number] | undefined

  constructor(private readonly company: Company, did: number, billtype: number) {
    const { dealers, levels, bills, settings } = company
    const dealer = dealers.find((row) => row.did === did)
    // The kind of bill decides the side if it names a group of dealers; otherwise the dealer's own
    // group does.
    this.buying = (billKinds[billtype]?.dealers ?? dealer?.groupid) === 2
    this.level = levels.find((row) => row.dealertypeid === dealer?.dealertypeid)
    if (!dealer || !settings[this.buying ? 'support_buy_price_trace' : 'support_price_trace']) return
    for (const bill of bills) {
      if (bill.header.did !== did || bill.billtype !== (this.buying ? Purchase : Sale) || !isPosted(bill) || !isGoodsBill(bill)) continue
      for (const { gid, muid, deal1id, deal2id, mprice, isgift } of bill.body0.datasource) {
        // Later bills in the list overwrite earlier ones, so the last price stands; gifts and zero
        // prices must not replace it.
        if (!isgift && mprice) this.last.set(traceKey(gid, muid, deal1id, deal2id), mprice)
      }
    }
  }

  /** For one of the unit. */
  price({ gid }: Goods, unit: GoodsUnit, { deal1id, deal2id }: { deal1id?: number, deal2id?: number } = {}) {
    return this.last.get(traceKey(gid, unit.uid, deal1id, deal2id)) ?? (this.buying ? unit.prebuyprice : this.levelPrice(gid, unit))
  }

  private levelPrice(gid: number, unit: GoodsUnit) {
    const { salepricetype, discount = 1 } = this.level ?? {}
    const base = salepricetype === '1' ? unit.retailprice
      : salepricetype === '3' ? unit.prebuyprice
        : salepricetype === '13' ? this.lastPaid(gid, unit)
          : unit.presaleprice
    // A level's discount is a factor: 20 at 0.9 gives 18, and without a level the factor is 1.
    return toMoney(base * discount)
  }

  /** What any supplier was last paid for one of the unit. */
  private lastPaid(gid: number, { uid, prebuyprice }: GoodsUnit) {
    for (const bill of [...this.company.bills].reverse()) {
      if (bill.billtype !== Purchase || !isPosted(bill) || !isGoodsBill(bill)) continue
      const line = bill.body0.datasource.find((row) => row.gid === gid && row.muid === uid && !row.isgift)
      if (line) return line.mprice
    }
    return prebuyprice
  }
}
