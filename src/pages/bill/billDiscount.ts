import type { BillLine } from '@/core/bills/BillLine'
import { numberOf, roundStored } from '@/core/decimals'
import { fixMoney } from '@/core/formatter'
import { type BillMoneyCalculator, taxFactor } from './BillMoneyCalculator'

/** The line's share of the bill discount, with tax. Some stored bills have only the share without tax. */
function shareOf(line: BillLine): number {
  return numberOf(line.cutofftaxedmoney) || numberOf(line.cutoffmoney) * taxFactor(line)
}

/**
 * The fields of a line that has no share of the bill discount, and was not paid by coupons or points. A line gets them
 * when it is calculated anew.
 */
export const noDiscountShare = { cutoffmoney: 0, cutofftaxedmoney: 0, discountamount: 0, couponmoney: 0, scoremoney: 0 }

/** Whether a line, or the header of a bill, has a bill discount. */
export const hasDiscountShare = ({ cutofftaxedmoney, cutoffmoney }: Pick<BillLine, 'cutofftaxedmoney' | 'cutoffmoney'>) =>
  Boolean(numberOf(cutofftaxedmoney) || numberOf(cutoffmoney))

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), Math.max(most, least))

/** What the line costs before the bill discount. */
const grossOf = (line: BillLine) => fixMoney(numberOf(line.taxedmoney) + shareOf(line))

/** What all lines cost before the bill discount. The discount can't be more than that. */
export function grossTotal(lines: readonly BillLine[]): number {
  return lines.reduce((total, line) => fixMoney(total + grossOf(line)), 0)
}

/**
 * Spreads a bill discount over the lines in proportion to what they cost, and returns the amount that was spread. The
 * last line takes the cents that the roundings leave over. What exceeds its price goes to the lines before it. Gifts
 * take nothing.
 */
export function spreadDiscount(lines: readonly BillLine[], amount: number, calculator: BillMoneyCalculator): number {
  const sharing = lines.filter(line => !line.isgift)
  const total = grossTotal(lines)
  if (!sharing.length || !total) return 0

  const costs = sharing.map(grossOf)
  const shares = costs.map(gross => fixMoney(roundStored(gross / total, 8) * amount))
  let rest = fixMoney(amount - shares.reduce((sum, share) => sum + share, 0))
  for (let at = shares.length - 1; rest && at >= 0; at--) {
    const share = between(0, fixMoney(shares[at]! + rest), costs[at]!)
    rest = fixMoney(rest + shares[at]! - share)
    shares[at] = share
  }
  sharing.forEach((line, at) => {
    line.cutofftaxedmoney = shares[at]!
    line.taxedmoney = fixMoney(costs[at]! - shares[at]!)
    calculator.reCalcByCutOffTaxedMoney(line)
  })
  return fixMoney(amount - rest)
}

/** The terms of a sale, each with the value that an absent one stands for. */
const terms = { mprice: 0, discount: 100, tax: 0, isgift: 0 }
const termsOf = (line: BillLine) => Object.entries(terms).map(([term, usual]) => numberOf(line[term as keyof typeof terms]) || usual)
const reductions = ['cutofftaxedmoney', 'couponmoney', 'scoremoney'] as const

/**
 * Calculates a line of a return from the line as it was sold. The returned goods take their part of the discounts
 * along, so that no more is given back than was paid for them. A line with another price or other terms stays as it was
 * typed. The amounts before the discounts are calculated from what was paid: calculated from the rounded price, they
 * would show a discount that nobody gave.
 */
export function payBack(line: BillLine, sold: Readonly<BillLine>, calculator: BillMoneyCalculator) {
  if (!numberOf(sold.mqty) || termsOf(line).join() !== termsOf(sold).join()) return
  const partOf = (amount: unknown) => fixMoney(numberOf(amount) * numberOf(line.mqty) / numberOf(sold.mqty))
  for (const reduction of reductions) line[reduction] = partOf(sold[reduction])
  line.taxedmoney = partOf(sold.taxedmoney)
  line.discountmoney1 = fixMoney(fixMoney(line.taxedmoney / taxFactor(line)) + partOf(sold.discountmoney1! - sold.discountmoney!))
  line.totalmoney = fixMoney(line.discountmoney1 + partOf(sold.totalmoney! - sold.discountmoney1!))
  calculator.reCalcByCutOffTaxedMoney(line)
}
