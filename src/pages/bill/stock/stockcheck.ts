import { storeQtyKey } from '@/core/bills/lineKeys'
import { toRaw } from 'vue'
import type { BillDocument } from '@/core/bills/BillDocument'
import type { BillLine } from '@/core/bills/BillLine'
import { BillStatus } from '@/core/bills/BillStatus'
import { BillType } from '@/core/bills/BillType'
import { numberOf } from '@/core/decimals'
import { fixQty } from '@/core/formatter'
import type { Store } from '../GoodsListBase'
import { toBaseUnit } from './baseUnit'
import { StockBillBase, sumQty } from './StockBillBase'

/** The goods of one store as they were counted, beside what the books say. */
export class StockCheck extends StockBillBase {
  override readonly qtyLabel = '盘点'
  override readonly stockField = 'paperqty'
  /** What this bill, posted before, has moved in its store: the books that are asked now hold that already. */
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

  /** Equal lines would each be held against the whole stock: scanned by the box and by the piece, goods are one line. */
  protected override insertLines(lines: BillLine[]) {
    const counted: BillLine[] = []
    for (const line of lines.map(toBaseUnit)) {
      if (!this.countUp(counted, line)) counted.push(line)
    }
    super.insertLines(counted)
  }

  protected override setQty(line: BillLine, qty: unknown) {
    // A stored line may tell its difference without the books.
    if (!this.lacksStock(line)) line.paperqty ??= fixQty(numberOf(line.qty) - numberOf(line.offsetqty))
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

  // The store and its books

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

  /** What a stored line is off stays as it was booked: today's books hold what came since. */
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

  /** Against books that nobody has read, all that was counted would be gains. */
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

/** Without the books there is neither gain nor loss yet. */
function compare(line: BillLine) {
  line.qty = line.mqty
  line.offsetqty = line.paperqty == null ? undefined : fixQty(numberOf(line.qty) - line.paperqty)
}
