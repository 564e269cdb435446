import { cents, sumMoney, yuan } from '../money'
import { billKinds, postedBetween, type Bill } from '../records/bills'
import type { Settlements } from './arrears'
import { costOf, costTypes, moneyIn, paidOutOn, paymentTypes, receiptTypes } from './funds'
import { buyTypes, saleTypes, tradedLines, turnover } from './turnover'

/** A period, first and last day included. All reports on a period take their figures from this file, so that they agree. */
type Days = [begindate: string, enddate: string]

export function saleFigures(bills: Bill[], ...days: Days) {
  const { number, money, cost, profit } = turnover(tradedLines(postedBetween(bills, saleTypes, ...days)))
  return { salecount: number, totalmoney: money, costmoney: cost, profit }
}

export function buyFigures(bills: Bill[], ...days: Days) {
  const { number, taxedmoney } = turnover(tradedLines(postedBetween(bills, buyTypes, ...days)))
  return { buycount: number, totalmoney: taxedmoney, taxedmoney }
}

export function moneyFigures(bills: Bill[], ...days: Days) {
  return {
    sktotal: moneyIn(postedBetween(bills, receiptTypes, ...days)),
    fktotal: -moneyIn(postedBetween(bills, paymentTypes, ...days), paidOutOn) + 0,
  }
}

export function profitFigures(bills: Bill[], ...days: Days) {
  const saleprofit = saleFigures(bills, ...days).profit
  const feemoney = sumMoney(postedBetween(bills, costTypes, ...days).map(costOf))
  return { saleprofit, feemoney, margin: yuan(cents(saleprofit) - cents(feemoney)) }
}

/** The money that is still open on bills of these types. Returns are subtracted. */
export const openMoney = (bills: Bill[], settlements: Settlements, billtypes: number[], ...days: Days) =>
  sumMoney(postedBetween(bills, billtypes, ...days).map(bill => settlements.of(bill).jremain * billKinds[bill.billtype]!.arrears))
