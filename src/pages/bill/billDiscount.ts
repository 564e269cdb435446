import type { BillLine } from '@/core/bills/BillLine'
import { numberOf, roundStored } from '@/core/decimals'
import { fixMoney } from '@/core/formatter'
import type { BillMoneyCalculator } from './BillMoneyCalculator'

/** The line's share of the bill discount with tax. Some bills come with the untaxed one alone. */
function shareOf(line: BillLine): number {
  return numberOf(line.cutofftaxedmoney) || numberOf(line.cutoffmoney) * (1 + numberOf(line.tax) / 100)
}

export const hasDiscountShare = (line: BillLine) => shareOf(line) !== 0

/** What the line costs before the bill discount. */
const grossOf = (line: BillLine) => fixMoney(numberOf(line.taxedmoney) + shareOf(line))

/** What the lines cost before the bill discount: more than that can't be taken off. */
export function grossTotal(lines: readonly BillLine[]): number {
  return lines.reduce((total, line) => fixMoney(total + grossOf(line)), 0)
}

/**
 * Spreads a bill discount over the lines by what they cost, and returns what was spread. The last one
 * takes what the roundings leave over; gifts take nothing.
 */
export function spreadDiscount(lines: readonly BillLine[], amount: number, calculator: BillMoneyCalculator): number {
  const sharing = lines.filter(line => !line.isgift)
  const total = grossTotal(lines)
  if (!sharing.length || !total) return 0

  let spent = 0
  sharing.forEach((line, at) => {
    const gross = grossOf(line)
    const share = fixMoney(at < sharing.length - 1 ? roundStored(gross / total, 8) * amount : amount - spent)
    spent += share
    line.cutofftaxedmoney = share
    line.taxedmoney = fixMoney(gross - share)
    calculator.reCalcByCutOffTaxedMoney(line)
  })
  return amount
}
