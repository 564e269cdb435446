/*
 * Keeps the two stores of a transfer and its total quantity in the header. Only the store that the
 * goods leave decides the stock on the lines, so a change of it reloads that stock, while a change
 * of the other store just marks the bill as changed.
 */
import { toRaw } from 'vue'
import { BillType } from '@/core/bills/BillType'
import type { Store } from '../GoodsListBase'
import { StockBillBase, sumQty } from './StockBillBase'

/** Moves goods from one store of the company to another. */
export class StockAllocationBill extends StockBillBase {
  override readonly qtyLabel = '调拨'
  override readonly stockField = 'real_qty'

  constructor() {
    super(BillType.Transfer)
  }

  /** The lines show the stock of the store that the goods leave. */
  override getStoreid(): number {
    return this.header.soutid ?? 0
  }

  onSoutIdChanged({ sid = 0, fullname = '' }: Store) {
    const changed = sid !== this.header.soutid
    Object.assign(this.header, { soutid: sid, soutfullname: fullname })
    // The header must have the new store by now: the stock is loaded for the store that getStoreid
    // reads from it.
    if (changed) void this.renewStock()
  }

  onSinIdChanged({ sid = 0, fullname = '' }: Store) {
    if (sid !== this.header.sinid) this.setDataChanged(true)
    Object.assign(this.header, { sinid: sid, sinfullname: fullname })
  }

  override onListChanged() {
    // Units aren't converted: 3 boxes and 1 piece add up to 4.
    this.header.outqty = sumQty(toRaw(this.list).map(({ mqty }) => mqty))
    super.onListChanged()
  }

  protected override missing(): string | undefined {
    const { soutid, sinid } = this.header
    if (!soutid) return '请录入出库仓库!'
    if (!sinid) return '请录入入库仓库!'
    if (sinid === soutid) return '出库仓库与入库仓库相同不能调拨!'
    return super.missing()
  }
}
