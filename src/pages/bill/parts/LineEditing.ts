import type { BillKind } from '@/core/bills/billKinds'
import type { BillLine } from '@/core/bills/BillLine'
import { numberOf } from '@/core/decimals'
import type { BillMoneyCalculator } from '../BillMoneyCalculator'
import { noDiscountShare } from '../billDiscount'

interface Bill {
  readonly kind: BillKind
  readonly editItemCopy: BillLine
  readonly discountEnable: boolean
  readonly calculator: BillMoneyCalculator
  showMessage(text: string): void
  after(ms: number, run: () => void): void
}

/** The figures of a line that can be typed. Each has a name for messages, and a rule that calculates the others. */
const figures = {
  mqty: { name: '数量', rule: 'reCalcByMqty' },
  mprice: { name: '单价', rule: 'reCalcByMprice' },
  totalmoney: { name: '金额', rule: 'reCalcByTotalMoney' },
  discountmoney1: { name: '折后金额', rule: 'reCalcByDiscountMoney1' },
  discount: { name: '折扣', rule: 'reCalcByDiscount' },
} as const

/** Calculates the other figures of a line when one of them is typed in the line editor. */
export class LineEditing {
  /** The quantity that was just typed is more than the order has open. */
  refused = false
  /**
   * The last entry was an amount, or a discount that leaves nothing to pay. It stays as it was typed, also if the price
   * and the discount that follow from it round to the old ones.
   */
  amountTyped = false
  /** The line had such a discount when the editor opened. */
  private wasFree = false

  constructor(private readonly bill: Bill) {}

  /** Runs when the editor opens with a line. */
  begin({ discount }: BillLine) {
    this.amountTyped = false
    this.wasFree = discount === 0
  }

  /** The keyboard has already written the new value into the line; the stepper has not. */
  reCalcByMqty(value: number | null, old: unknown) {
    if (this.withinOrder(value, old)) this.take('mqty', value, old)
  }

  reCalcByMPrice(value: number | null, old: unknown) { this.take('mprice', value, old) }
  reCalcByDiscount(value: number | null, old: unknown) { this.take('discount', value, old) }
  reCalcByTotalMoney(value: number | null, old: unknown) { this.take('totalmoney', value, old) }

  /**
   * A typed subtotal is the amount after the line's discount, if the company uses line discounts. Older lines keep
   * theirs when the company no longer does.
   */
  reCalcByDiscountMoney(value: number | null, old: unknown) {
    const { discountEnable, editItemCopy: line } = this.bill
    const discounted = discountEnable || Number(line.discount ?? 100) !== 100
    this.take(discounted ? 'discountmoney1' : 'totalmoney', value, old)
  }

  /** A gift keeps its old price in `srcprice`, and gets it back when the operator unticks the gift. */
  onGiftChange(isGift: boolean) {
    const line = this.bill.editItemCopy
    // A price that is still unknown stays so: if the gift is unticked again, it must not be 0.
    if (line.mprice === undefined) {
      line.isgift = Number(isGift)
      return this.recalculate('mqty')
    }
    if (isGift) Object.assign(line, { isgift: 1, srcprice: line.mprice, mprice: 0 })
    else Object.assign(line, { isgift: 0, mprice: numberOf(line.srcprice) })
    this.recalculate('mprice')
  }

  /** A delivery or goods receipt can't exceed what its order has open. If more is typed, the line gets its old quantity back. */
  private withinOrder(value: number | null, old: unknown): boolean {
    const { bill, bill: { kind, editItemCopy: line } } = this
    const [open, doing] = kind.taxGroup === 'buy' ? [line.canpostedinqty, '收货'] : [line.canpostedoutqty, '发货']
    if (!kind.fromOrder || open === undefined || Number(value) <= open || value === old) return true
    line.mqty = old as number
    bill.showMessage(`本次${doing}数量不能超过待${doing}数量,待${doing}数量为:${open}`)
    this.refused = true
    bill.after(0, () => this.refused = false)
    return false
  }

  private take(figure: keyof typeof figures, value: number | null, old: unknown) {
    if (old != null && numberOf(value) === numberOf(old)) return
    this.bill.editItemCopy[figure] = numberOf(value)
    this.recalculate(figure)
  }

  private recalculate(figure: keyof typeof figures) {
    const { bill, bill: { editItemCopy: line } } = this
    const { name, rule } = figures[figure]
    if (numberOf(line[figure]) < 0) bill.showMessage(`${name}必须为正数`)
    Object.assign(line, noDiscountShare, { _isChanged: true })
    bill.calculator[rule](line)
    this.amountTyped = figure === 'totalmoney' || figure === 'discountmoney1' || line.discount === 0 || (figure === 'discount' && this.wasFree)
  }
}
