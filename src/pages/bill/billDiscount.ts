import type { BillLine } from '@/core/bills/BillLine'
import { numberOf, roundStored } from '@/core/decimals'
import { fixMoney } from '@/core/formatter'
import { type BillMoneyCalculator, taxFactor } from './BillMoneyCalculator'

/** The line's share of the bill discount with tax. Some bills come with the untaxed one alone. */
function shareOf(line: BillLine): number {
  return numberOf(line.cutofftaxedmoney) || numberOf(line.cutoffmoney) * taxFactor(line)
}

/** A line that is reckoned anew has left the bill discount, and what coupons and points paid of it. */
export const noDiscountShare = { cutoffmoney: 0, cutofftaxedmoney: 0, discountamount: 0, couponmoney: 0, scoremoney: 0 }

/** A line, or the whole bill. */
export const hasDiscountShare = ({ cutofftaxedmoney, cutoffmoney }: Pick<BillLine, 'cutofftaxedmoney' | 'cutoffmoney'>) =>
  Boolean(numberOf(cutofftaxedmoney) || numberOf(cutoffmoney))

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), Math.max(most, least))

/** What the line costs before the bill discount. */
const grossOf = (line: BillLine) => fixMoney(numberOf(line.taxedmoney) + shareOf(line))

/** What the lines cost before the bill discount: more than that can't be taken off. */
export function grossTotal(lines: readonly BillLine[]): number {
  return lines.reduce((total, line) => fixMoney(total + grossOf(line)), 0)
}

/**
 * Spreads a bill discount over the lines by what they cost, and returns what was spread. The last one
 * with money takes what the roundings leave over, and those before it what is more than it costs.
 * Gifts take nothing.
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

/** What a line was agreed on, and what an absent figure stands for. */
const terms = { mprice: 0, discount: 100, tax: 0, isgift: 0 }
const termsOf = (line: BillLine) => Object.entries(terms).map(([term, usual]) => numberOf(line[term as keyof typeof terms]) || usual)
const reductions = ['cutofftaxedmoney', 'couponmoney', 'scoremoney'] as const

/**
 * Goods that come back bring their part of the bill's discounts along: no more is given back than was
 * paid for them. A price that is agreed anew stands by itself. The amounts before the discounts follow from
 * what was paid: reckoned from the rounded price, they would differ from it by a discount that nobody gave.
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
