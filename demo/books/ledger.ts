import { sumMoney, sumQty, tidyQty, toMoney } from '../money'
import { billKinds, isGoodsBill, isPosted, Purchase, StockCheck, Transfer, type Bill, type GoodsLine } from '../records/bills'
import type { Company } from '../records/company'
import { asTraded, attributeIds, noAttribute, variants, type Goods } from '../records/goods'
import type { Sku } from '../records/sku'
import { grouped } from './turnover'

/** The stock in the books, and the stock that really lies in the store: sold products stay there until they are delivered. */
export interface Stock { book: number, shelf: number }

interface Movement extends Stock { sid: number }

/** How a line changes the stock of its stores, in base units. */
export function movements({ billtype, header, bydelivery }: Bill, line: GoodsLine): Movement[] {
  const { soutid, sinid } = header
  const move = (sid: number, book: number, shelf = book) => ({ sid, book, shelf })
  if (billtype === Transfer) return [move(soutid, -line.qty), move(sinid, line.qty)]
  if (billtype === StockCheck) return [move(sinid, line.offsetqty * line.qtyrate)]
  const { store, book, shelf } = billKinds[billtype]!
  return [move(store === 'sout' ? soutid : sinid, book * line.qty, bydelivery ? 0 : shelf * line.qty)]
}

const keyOf = ({ gid, deal1id, deal2id }: Sku, sid?: number) =>
  `${gid}_${deal1id === undefined && deal2id === undefined ? '' : `${deal1id ?? 0}_${deal2id ?? 0}`}_${sid ?? ''}`

/** The stock and the average cost of all products, worked out from the opening stock and the posted bills. */
export class Ledger {
  private readonly stocks = new Map<string, Stock>()
  private readonly worth = new Map<number, { qty: number, money: number }>()
  private readonly presetCosts: Map<number, number>

  constructor(private readonly company: Pick<Company, 'goods' | 'stores' | 'bills' | 'settings'>) {
    const { goods, bills } = company
    this.presetCosts = new Map(goods.map(({ gid, units }) => [gid, units[0]?.prebuyprice ?? 0]))
    for (const row of goods) {
      for (const { sid, initqty, deal1name, deal2name } of row.initstock) {
        const sku = { gid: row.gid, ...attributeIds(row, deal1name, deal2name) }
        this.move(sku, { sid, book: initqty, shelf: initqty }, this.presetCost(row.gid))
      }
    }
    for (const bill of bills) this.post(bill)
  }

  post(bill: Bill) {
    if (!isPosted(bill) || !isGoodsBill(bill)) return
    for (const line of bill.body0.datasource) {
      const cost = bill.billtype === Purchase && line.qty ? line.discountmoney / line.qty : this.cost(line.gid)
      for (const movement of movements(bill, line)) this.move(line, movement, cost)
      if (!bill.setscost) continue
      const { qty } = this.worth.get(line.gid)!
      this.worth.set(line.gid, { qty, money: qty * line.costprice / line.qtyrate })
    }
  }

  /** The stock of one store or, without `sid`, of all stores, in base units. */
  stock(sku: Sku, sid?: number): Stock {
    const { book, shelf } = this.stocks.get(keyOf(this.asCounted(sku), sid)) ?? { book: 0, shelf: 0 }
    return { book: tidyQty(book), shelf: tidyQty(shelf) }
  }

  /** Whether there is any stock in the books or on the shelves. Stock below 0 counts, too. */
  holds(sku: Sku, sid?: number) {
    const { book, shelf } = this.stock(sku, sid)
    return book !== 0 || shelf !== 0
  }

  /**
   * The variants in which a product is traded, then those without a colour or a size, if there is stock of them: it was
   * entered, bought or sold before the product had colours and sizes, or while the company had them switched off.
   */
  variantsOf(goods: Goods) {
    const { settings, stores } = this.company
    const traded = asTraded(goods, settings)
    const { deal1s, deal2s } = traded
    const withNone = (values: typeof deal1s, title: unknown) => values.length ? [...values, { ...noAttribute, fullname: `未分${title}` }] : values
    return variants({ ...traded, deal1s: withNone(deal1s, settings.Deal1Name), deal2s: withNone(deal2s, settings.Deal2Name) })
      .filter(({ deal1id, deal2id }) => !deal1id === !deal1s.length && !deal2id === !deal2s.length
        || stores.some(({ sid }) => this.holds({ gid: goods.gid, deal1id, deal2id }, sid)))
  }

  /** The variant without the attributes that the company has switched off: they don't divide the stock. */
  private asCounted({ gid, deal1id, deal2id }: Sku): Sku {
    const { Deal1Enable, Deal2Enable } = this.company.settings
    return { gid, deal1id: Deal1Enable ? deal1id : deal1id && 0, deal2id: Deal2Enable ? deal2id : deal2id && 0 }
  }

  /** The average cost of a base unit; without stock, the purchase price of the product. */
  cost(gid: number) {
    const worth = this.worth.get(gid)
    return worth && worth.qty > 0 ? worth.money / worth.qty : this.presetCost(gid)
  }

  private presetCost(gid: number) {
    return this.presetCosts.get(gid) ?? 0
  }

  private move({ gid, deal1id, deal2id }: Sku, { sid, book, shelf }: Movement, cost: number) {
    const variant = this.asCounted({ gid, deal1id: deal1id ?? 0, deal2id: deal2id ?? 0 })
    for (const key of [keyOf({ gid }), keyOf({ gid }, sid), keyOf(variant), keyOf(variant, sid)]) {
      const stock = this.stocks.get(key)
      if (stock) {
        stock.book += book
        stock.shelf += shelf
      }
      else {
        this.stocks.set(key, { book, shelf })
      }
    }
    const worth = this.worth.get(gid) ?? { qty: 0, money: 0 }
    this.worth.set(gid, { qty: worth.qty + book, money: worth.money + book * cost })
  }
}

export interface StockCell extends Required<Sku> {
  sid: number
  deal1name: string
  deal2name: string
  realqty: number
  costmoney: number
}

/** The stock on the shelves and its cost, for each variant of each product in each store. All sums of stock are made of these. */
export function stockCells(company: Pick<Company, 'goods' | 'stores' | 'bills' | 'settings'>, ledger = new Ledger(company)): StockCell[] {
  const { goods, stores } = company
  return goods.filter(({ isparent }) => !isparent).flatMap((row) => {
    const cost = ledger.cost(row.gid)
    return ledger.variantsOf(row).flatMap(({ barcodeend: _, ...variant }) => stores.map(({ sid }) => {
      const { shelf } = ledger.stock({ gid: row.gid, ...variant }, sid)
      return { gid: row.gid, ...variant, sid, realqty: shelf, costmoney: toMoney(shelf * cost) }
    }))
  })
}

/** The stock of each product on the shelves, in base units, and its cost. Products without stock are left out. */
export function stockWorth(company: Pick<Company, 'goods' | 'stores' | 'bills' | 'settings'>) {
  return [...grouped(stockCells(company), ({ gid }) => gid)]
    .map(([gid, cells]) => ({ gid, ...stockSum(cells) })).filter(({ realqty, costmoney }) => realqty || costmoney)
}

export const stockSum = (cells: Pick<StockCell, 'realqty' | 'costmoney'>[]) =>
  ({ realqty: sumQty(cells.map(({ realqty }) => realqty)), costmoney: sumMoney(cells.map(({ costmoney }) => costmoney)) })
