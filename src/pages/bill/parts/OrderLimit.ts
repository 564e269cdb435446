import type { BillKind } from '@/core/bills/billKinds'
import type { BillLine } from '@/core/bills/BillLine'

interface Bill {
  readonly kind: BillKind
  readonly editItemCopy: BillLine
  showMessage(text: string): void
  after(ms: number, run: () => void): void
}

/** A line that was made from an order holds no more than that has open. */
export class OrderLimit {
  /** The quantity just typed was more. */
  refused = false

  constructor(private readonly bill: Bill) {}

  /** A refused quantity gives way to the old one. */
  allows(value: number | null, old: unknown): boolean {
    const { bill, bill: { kind, editItemCopy: line } } = this
    const [open, doing] = kind.taxGroup === 'buy' ? [line.canpostedinqty, '收货'] : [line.canpostedoutqty, '发货']
    if (!kind.fromOrder || open === undefined || Number(value) <= open || value === old) return true
    line.mqty = old as number
    bill.showMessage(`本次${doing}数量不能超过待${doing}数量,待${doing}数量为:${open}`)
    this.refused = true
    bill.after(0, () => this.refused = false)
    return false
  }
}
