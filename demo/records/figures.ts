/*
 * Turns a company's posted bills from a range of days into totals for sales, purchases, money and
 * profit. The exported functions pick bills through postedBetween and have them added up by
 * turnover, moneyIn or sumMoney. Nothing is kept between calls, and profitFigures takes its sales
 * profit from saleFigures, so the two agree.
 */
import { sumMoney, yuan, cents } from '../money'
import { Settlements } from './arrears'
import { billKinds, Cost, postedBetween, type Bill } from './bills'
import type { Company } from './company'
import { moneyIn, paymentTypes, receiptTypes } from './funds'
import { buyTypes, saleTypes, tradedLines, turnover } from './turnover'

/** What some days of business came to, both ends included. Every report on a period takes its figures from here. */
type Figures = (company: Company, begindate: string, enddate: string) => Record<string, number>

/** What is still to be paid on these bills; returns count against it. */
function openMoney(company: Company, bills: Bill[]) {
  const settlements = new Settlements(company)
  return sumMoney(bills.map((bill) => settlements.of(bill).jremain * billKinds[bill.billtype]!.arrears))
}

/**
 * `satisfies` checks the shape but keeps the exact keys, so profitFigures can read `profit` as a
 * known field.
 */
export const saleFigures = ((company, ...days) => {
  const { number, money, cost, profit } = turnover(tradedLines(postedBetween(company, saleTypes, ...days)))
  return { salecount: number, totalmoney: money, costmoney: cost, profit }
}) satisfies Figures

export const buyFigures = ((company, ...days) => {
  const bills = postedBetween(company, buyTypes, ...days)
  const { number, taxedmoney } = turnover(tradedLines(bills))
  return { buycount: number, totalmoney: taxedmoney, taxedmoney, wftotal: openMoney(company, bills) }
}) satisfies Figures

/**
 * Adding 0 turns the -0 that comes from negating a total of 0 into a plain 0.
 */
export const moneyFigures = ((company, ...days) => ({
  sktotal: moneyIn(postedBetween(company, receiptTypes, ...days)),
  fktotal: -moneyIn(postedBetween(company, paymentTypes, ...days)) + 0,
  wstotal: openMoney(company, postedBetween(company, saleTypes, ...days)),
})) satisfies Figures

export const profitFigures = ((company, ...days) => {
  const saleprofit = saleFigures(company, ...days).profit
  const feemoney = sumMoney(postedBetween(company, [Cost], ...days).map(({ header }) => header.taxedmoney))
  // Subtracting in cents avoids fractions that floating point can't hold: 100.10 less 30.05 is
  // 10010 - 3005 = 7005, so 70.05.
  return { saleprofit, feemoney, margin: yuan(cents(saleprofit) - cents(feemoney)) }
}) satisfies Figures
