import { storeQtyKey } from '@/core/bills/lineKeys'
import { toRaw } from 'vue'
import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillLine } from '@/core/bills/BillLine'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { numberOf } from '@/core/decimals'
import { fixQty, GetQty } from '@/core/formatter'
import { BillGoodsHelper } from '../BillGoodsHelper'
import { GoodsListBase } from '../GoodsListBase'

/** A bill about goods inside the company. Its lines show what one store has of them; goods added again count up. */
export abstract class StockBillBase extends GoodsListBase {
  /** What the quantity of a line is called. */
  abstract readonly qtyLabel: string
  /** Where a line keeps what the store has. Nothing there means that it isn't known. */
  abstract readonly stockField: 'real_qty' | 'paperqty'
  /** It could not be fetched, and is not there yet. */
  stockFailed = false
  /** The line editor opens with the keyboard for the quantity. */
  typesAtOnce = false

  override getDefaultHeader(): BillHeader {
    return {
      soutid: 0, soutfullname: '', sinid: 0, sinfullname: '',
      ...super.getDefaultHeader(),
      qty: 0, inqty: 0, outqty: 0, tax: 0, discount: 100,
      totalmoney: 0, taxedmoney: 0, discountmoney: 0, discountmoney1: 0,
    }
  }

  protected override missing(): string | undefined {
    if (!this.header.cid) return '请录入经手人'
    if (!this.list.length) return '请录入商品!'
  }

  // Goods

  override onListInsert(rows: GoodsSearchRow[] = []) {
    const lines = BillGoodsHelper.mapGoodsSearch(rows)
    if (lines.length) this.insertLines(lines)
  }

  protected insertLines(lines: BillLine[]) {
    const sid = this.getStoreid()
    const known = [...this.list]
    for (const line of lines) {
      if (this.countUp(known, line)) continue
      this.setStock(line, sid && line.sid === sid ? this.stockOf(line, line.real_qty) : undefined)
      this.setQty(line, line.mqty)
      this.list.push(line)
    }
    this.onListChanged()
    void this.loadStock()
  }

  /** Adds the quantity to the line that has the same goods in the same unit, if there is one. The editor's copy of it would put the old one back. */
  protected countUp(lines: BillLine[], { mqty, ...goods }: BillLine): boolean {
    const key = storeQtyKey(goods)
    const line = lines.find(other => storeQtyKey(toRaw(other)) === key)
    if (!line) return false
    const counted = line === this.list[this.editItemIndex] ? [line, this.editItemCopy] : [line]
    for (const each of counted) this.setQty(each, numberOf(each.mqty) + numberOf(mqty))
    return true
  }

  /** Whatever follows from another quantity of the line. */
  protected setQty(line: BillLine, qty: unknown) {
    line.mqty = fixQty(qty)
  }

  // What the store has

  /** Fetches it for the lines where it isn't known. False where it did not come. */
  loadStock(): Promise<boolean> {
    const lines = this.list.filter(line => this.lacksStock(toRaw(line)))
    if (!lines.length) {
      this.stockFailed = false
      return Promise.resolve(true)
    }
    const loading = this.stock.load(this.getStoreid(), (line, figures) => {
      this.setStock(line, this.stockOf(line, figures?.realqty))
    }, lines).then((came) => {
      // Where a later question has taken the place of this one, its answer is awaited.
      if (!came || !lines.some(line => this.lacksStock(toRaw(line)))) this.stockFailed = !came
      const edited = this.list[this.editItemIndex]
      if (edited && lines.includes(edited)) this.setStock(this.editItemCopy, edited[this.stockField])
      this.onStockChanged()
      return came
    })
    this.hold(loading)
    return loading
  }

  /** By what a line is off, under its names. */
  differencesOf(_line: BillLine): Record<string, number | undefined> {
    return {}
  }

  protected lacksStock(line: BillLine): boolean {
    return line[this.stockField] == null
  }

  /** Whatever follows from another stock behind the line. */
  protected setStock(line: BillLine, stock: number | undefined) {
    line[this.stockField] = stock
  }

  protected stockOf(_line: BillLine, realqty: unknown): number {
    return fixQty(realqty)
  }

  protected onStockChanged() {}

  /** Another store was chosen: what the last one had is no matter of this bill any more. */
  protected renewStock() {
    this.setDataChanged(true)
    for (const line of this.list) this.setStock(line, undefined)
    this.onStockChanged()
    return this.loadStock()
  }

  // The line editor

  typeQty(index: number) {
    this.onListItemEdit(index)
    this.typesAtOnce = this.listEditable
  }

  onQtyChanged(value: number | null, old: unknown, line: BillLine) {
    if (value !== old) line._isChanged = true
    this.setQty(line, value)
  }

  /** Only what was typed: the store's figure may have come meanwhile. */
  protected override takeEditedLine(line: BillLine, { mqty, remark, _isChanged }: BillLine) {
    Object.assign(line, { remark, _isChanged })
    this.setQty(line, mqty)
    this.onListChanged()
  }

  override onHideListItemEditPouop() {
    super.onHideListItemEditPouop()
    this.typesAtOnce = false
  }

  /** What was counted outlives the back key; the editor's own cross drops it. */
  override onBackPress(): boolean {
    this.takeTypedNumber()
    if (!this.editItemCopy._isChanged) return super.onBackPress()
    this.onListItemEditOk()
    return true
  }
}

/** What nobody knows yet is no 0. */
export const shownQty = (qty?: number) => qty == null ? '–' : GetQty(qty)

/** Rounded after each step, like the figures that it adds up. */
export function sumQty(quantities: unknown[]): number {
  return quantities.reduce<number>((sum, qty) => qty ? fixQty(sum + numberOf(qty)) : sum, 0)
}
