/*
 * Lists sales or purchases by bill, with figures from the wanted lines alone. Lines are grouped by
 * bill, the figures are joined to the bill rows, and rows are then filtered by progress and
 * sorted. Summing comes next; hiding the profit and paging come last.
 */
import { buyTypes, grouped, saleTypes, turnover } from '../books/turnover'
import { matches } from '../conditions'
import { pageOf } from '../listing'
import { HIDDEN } from '../method'
import { billKinds } from '../records/bills'
import { seesCost } from '../records/staff'
import { billRows, billWords, hasProgress } from './billrows'
import { newestFirst, sums, type Report, type Reports } from './report'
import { wantedTrade } from './wanted'

/** Sales or purchases, one row a bill; returns count below 0. Only the lines with products that are asked for count. */
const trade = (billtypes: number[], powers: number[]): Report => ({
  powers,
  run(call, query) {
    const { company, operator } = call
    const showsProfit = seesCost(company, operator)
    const lines = wantedTrade(call, query, billtypes).filter(({ bill }) => matches(query.condition.keywords, billWords(bill)))
    // The bill object itself is the key. A map keeps its order of insertion, so `values()` and
    // `keys()` run in step, and `figures[at]` fits the row only while `billRows` keeps that order
    // too.
    const traded = grouped(lines, ({ bill }) => bill)
    const figures = [...traded.values()].map(turnover)
    const rows = billRows(company, [...traded.keys()]).map((row, at) => {
      const { qty, money, taxedmoney, profit } = figures[at]!
      // Where `arrears` is -1, a remainder of 50 becomes -50.
      const jremain = row.jremain * billKinds[row.billtype]!.arrears
      return { ...row, jremain, billarap: jremain, qty, taxedmoney, discountmoney: money, salediscountmoney: money, profit }
    }).filter(hasProgress(query.condition)).sort(newestFirst)
    // Summed before the profit is hidden, because a hidden figure can no longer be added.
    const totals = sums(rows, ['taxedmoney', 'discountmoney', 'salediscountmoney', 'profit', 'jremain', 'billarap'], ['qty'])
    const seen = <Row extends object>(row: Row) => showsProfit ? row : { ...row, profit: HIDDEN }
    return { ...pageOf(rows.map(seen), query), sumdatasource: seen(totals) }
  },
})

const sales = trade(saleTypes, [22250, 2002])
const purchases = trade(buyTypes, [21240])

export const tradeReports: Reports = { sale_history: sales, sale_detail: sales, buy_history: purchases, buy_detail: purchases }
