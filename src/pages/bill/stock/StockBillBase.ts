import { toRaw } from 'vue'
import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillLine } from '@/core/bills/BillLine'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { storeQtyKey } from '@/core/bills/lineKeys'
import { numberOf } from '@/core/decimals'
import { fixQty, GetQty } from '@/core/formatter'
import { BillGoodsHelper } from '../BillGoodsHelper'
import { GoodsListBase } from '../GoodsListBase'

/**
 * A transfer or a stock check. Its lines show the stock of one store. A product that is added again raises the quantity
 * of its line.
 */
export abstract class StockBillBase extends GoodsListBase {
  /** The label of a line's quantity. */
  abstract readonly qtyLabel: string
  /** The field of a line that holds the stock of the store. It is undefined while the stock isn't known. */
  abstract readonly stockField: 'real_qty' | 'paperqty'
  /** The stock of some lines failed to load and is still missing. */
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

  // Lines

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

  /**
   * Adds the quantity to the line that has the same product in the same unit. Returns false if there is none. If that
   * line is open in the editor, its copy is raised, too: it would put the old quantity back.
   */
  protected countUp(lines: BillLine[], { mqty, ...goods }: BillLine): boolean {
    const key = storeQtyKey(goods)
    const line = lines.find(other => storeQtyKey(toRaw(other)) === key)
    if (!line) return false
    const counted = line === this.list[this.editItemIndex] ? [line, this.editItemCopy] : [line]
    for (const each of counted) this.setQty(each, numberOf(each.mqty) + numberOf(mqty))
    return true
  }

  /** Sets the quantity of a line, and all that follows from it. */
  protected setQty(line: BillLine, qty: unknown) {
    line.mqty = fixQty(qty)
  }

  // Stock

  /** Fetches the stock for lines that lack it. Resolves to false if it failed to load. */
  loadStock(): Promise<boolean> {
    const lines = this.list.filter(line => this.lacksStock(toRaw(line)))
    if (!lines.length) {
      this.stockFailed = false
      return Promise.resolve(true)
    }
    const loading = this.stock.load(this.getStoreid(), (line, figures) => {
      this.setStock(line, this.stockOf(line, figures?.realqty))
    }, lines).then((came) => {
      // If a later request has replaced this one, lines still lack their stock, and the later answer counts.
      if (!came || !lines.some(line => this.lacksStock(toRaw(line)))) this.stockFailed = !came
      const edited = this.list[this.editItemIndex]
      if (edited && lines.includes(edited)) this.setStock(this.editItemCopy, edited[this.stockField])
      this.onStockChanged()
      return came
    })
    this.hold(loading)
    return loading
  }

  /** The differences that a line shows beside its quantity, by their labels. */
  differencesOf(_line: BillLine): Record<string, number | undefined> {
    return {}
  }

  protected lacksStock(line: BillLine): boolean {
    return line[this.stockField] == null
  }

  /** Sets the stock behind a line, and all that follows from it. */
  protected setStock(line: BillLine, stock: number | undefined) {
    line[this.stockField] = stock
  }

  protected stockOf(_line: BillLine, realqty: unknown): number {
    return fixQty(realqty)
  }

  protected onStockChanged() {}

  /** After a change of the store, replaces the stock of the old store by that of the new one. */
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

  /** Takes over only what was typed: the stock may have arrived while the editor was open. */
  protected override takeEditedLine(line: BillLine, { mqty, remark, _isChanged }: BillLine) {
    Object.assign(line, { remark, _isChanged })
    // A quantity that stays as it was keeps its decimals, even if the company counts with fewer now.
    if (mqty !== line.mqty) this.setQty(line, mqty)
    this.onListChanged()
  }

  override onHideListItemEditPouop() {
    super.onHideListItemEditPouop()
    this.typesAtOnce = false
  }

  /** The back key keeps a quantity that was typed in the line editor. Only the cross of the editor discards it. */
  override onBackPress(): boolean {
    this.takeTypedNumber()
    if (!this.editItemCopy._isChanged) return super.onBackPress()
    this.onListItemEditOk()
    return true
  }
}

/** An unknown quantity is shown as a dash, not as 0. */
export const shownQty = (qty?: number) => qty == null ? '–' : GetQty(qty)

/** The sum is rounded after each step, like the quantities that it adds up. */
export function sumQty(quantities: unknown[]): number {
  return quantities.reduce<number>((sum, qty) => qty ? fixQty(sum + numberOf(qty)) : sum, 0)
}
