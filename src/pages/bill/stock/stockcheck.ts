import { toRaw } from 'vue'
import type { BillDocument } from '@/core/bills/BillDocument'
import type { BillLine } from '@/core/bills/BillLine'
import { BillStatus } from '@/core/bills/BillStatus'
import { BillType } from '@/core/bills/BillType'
import { storeQtyKey } from '@/core/bills/lineKeys'
import { numberOf } from '@/core/decimals'
import { fixQty } from '@/core/formatter'
import type { Store } from '../GoodsListBase'
import { toBaseUnit } from './baseUnit'
import { StockBillBase, sumQty } from './StockBillBase'

/** A stock check compares the counted goods of one store with its stock in the books. */
export class StockCheck extends StockBillBase {
  override readonly qtyLabel = '盘点'
  override readonly stockField = 'paperqty'
  /**
   * The differences that a posted check has already booked in its store. The stock that the service sends now includes
   * them.
   */
  private booked: { sid?: number, moved: Map<string, number> } = { moved: new Map() }

  constructor() {
    super(BillType.StockCheck)
  }

  override getDefaultHeader() {
    return { ...super.getDefaultHeader(), offsetinqty: 0, offsetoutqty: 0 }
  }

  override loadDataSuccess(bill: BillDocument<BillLine>) {
    super.loadDataSuccess(bill)
    const { status, sinid } = this.header
    const posted = status === BillStatus.Post ? this.list : []
    this.booked = { sid: sinid, moved: new Map(posted.map(line => [storeQtyKey(line), numberOf(line.offsetqty)])) }
    this.addUp()
  }

  /**
   * A product has one line, even if it was scanned by the box and by the piece: each of two lines would be compared
   * with the whole stock.
   */
  protected override insertLines(lines: BillLine[]) {
    const counted: BillLine[] = []
    for (const line of lines.map(toBaseUnit)) {
      if (!this.countUp(counted, line)) counted.push(line)
    }
    super.insertLines(counted)
  }

  protected override setQty(line: BillLine, qty: unknown) {
    // A stored line may have its difference without the stock in the books, which follows from it.
    if (!this.lacksStock(line)) line.paperqty ??= fixQty(numberOf(line.qty ?? line.mqty) - numberOf(line.offsetqty))
    super.setQty(line, qty)
    compare(line)
  }

  override onListChanged() {
    this.addUp()
    super.onListChanged()
  }

  private addUp() {
    const lines = toRaw(this.list)
    const differences = lines.flatMap(({ offsetqty }) => offsetqty ?? [])
    const known = differences.length === lines.length
    Object.assign(this.header, {
      qty: sumQty(lines.map(({ qty }) => qty)),
      offsetinqty: known ? sumQty(differences.filter(qty => qty > 0)) : undefined,
      offsetoutqty: known ? sumQty(differences.filter(qty => qty < 0).map(qty => -qty)) : undefined,
    })
  }

  // The store and its stock in the books

  override onSidChanged({ sid = 0, fullname = '' }: Store) {
    const changed = sid !== this.header.sinid
    Object.assign(this.header, { sinid: sid, sinfullname: fullname })
    if (changed) void this.renewStock()
  }

  protected override stockOf(line: BillLine, realqty: unknown): number {
    const { sid, moved } = this.booked
    const own = sid === this.header.sinid ? moved.get(storeQtyKey(line)) : 0
    return fixQty(numberOf(realqty) - numberOf(own))
  }

  /** A stored line keeps the difference that was booked: the stock of today includes what has moved since. */
  protected override lacksStock({ paperqty, offsetqty }: BillLine): boolean {
    return paperqty == null && offsetqty == null
  }

  protected override setStock(line: BillLine, stock: number | undefined) {
    super.setStock(line, stock)
    compare(line)
  }

  protected override onStockChanged() {
    this.onListChanged()
  }

  override differencesOf({ offsetqty: qty }: BillLine) {
    return { 盘盈: qty && Math.max(0, qty), 盘亏: qty && Math.max(0, -qty) }
  }

  protected override missing(): string | undefined {
    return this.header.sinid ? super.missing() : '请录入盘点仓库!'
  }

  /** Loads missing stock before the check is stored: without it, all that was counted would be a gain. */
  private async knowsBooks(): Promise<boolean> {
    const known = await this.loadStock()
    if (!known) this.showMessage('账面库存未加载，请检查网络后重试')
    return known
  }

  override async saveValidate() {
    return await super.saveValidate() && this.knowsBooks()
  }

  override async postValidate() {
    return await super.postValidate() && this.knowsBooks()
  }
}

/** Calculates the difference of a line. It is undefined while the stock in the books isn't known. */
function compare(line: BillLine) {
  line.qty = line.mqty
  line.offsetqty = line.paperqty == null ? undefined : fixQty(numberOf(line.qty) - line.paperqty)
}
