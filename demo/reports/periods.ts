import { HIDDEN } from '../kinds/kind'
import { pageOf, type ListQuery } from '../listing'
import { needView, text, type Call, type Fields } from '../method'
import type { Company } from '../records/company'
import { buyFigures, moneyFigures, profitFigures, saleFigures } from '../records/figures'
import { hasPower, seesCost } from '../records/staff'
import type { Report, Reports } from './report'
import { stepsOf, type Step } from './steps'
import { stockFigures } from './stock'

interface PeriodReport {
  powers?: number[]
  figures(company: Company, begindate: string, enddate: string): Fields
  /** The figures that this operator may not see. */
  hidden?(call: Call): string[]
}

const seen = ({ figures, hidden }: PeriodReport, call: Call, begindate: string, enddate: string): Fields => {
  const record = figures(call.company, begindate, enddate)
  return { ...record, ...Object.fromEntries((hidden?.(call) ?? []).map((field) => [field, HIDDEN])) }
}

/** The figures of a whole period. */
const periodTotal = (report: PeriodReport): Report => ({
  powers: report.powers,
  run: (call, { condition }) => ({ datasource: [], rowcount: 0, sumdatasource: seen(report, call, text(condition.begindate), text(condition.enddate)) }),
})

/** The same figures for each of its days or months. */
const periodSteps = (report: PeriodReport, { shortDays = false } = {}): Report => ({
  powers: report.powers,
  run(call, query) {
    // Figures are made for the rows asked for only.
    const { datasource, rowcount } = pageOf(stepsOf(call, query), query)
    const labels = ({ date, enddate }: Step) => shortDays ? { date: date === enddate ? date.slice(5) : date } : { date, billdate: enddate }
    return { datasource: datasource.map((step) => ({ ...labels(step), ...seen(report, call, step.begindate, step.enddate) })), rowcount }
  },
})

/** The home tab asks for them whoever signs in, so they hide rather than refuse. */
const sales: PeriodReport = {
  figures(...asked) {
    const figures = saleFigures(...asked)
    return { ...figures, wstotal: figures.profit, salemoney: figures.totalmoney }
  },
  hidden: (call) => [
    ...[604, 2002, 9002].some((code) => hasPower(call.company, call.operator, code)) ? [] : ['salecount', 'totalmoney', 'salemoney'],
    ...seesCost(call.company, call.operator) ? [] : ['costmoney', 'profit', 'wstotal'],
  ],
}

const purchases: PeriodReport = {
  powers: [21240],
  figures(...asked) {
    const figures = buyFigures(...asked)
    return { ...figures, yftotal: figures.wftotal }
  },
}

const money: PeriodReport = {
  powers: [100801, 100802],
  figures: moneyFigures,
  hidden: ({ company, operator }) => [
    ...hasPower(company, operator, 100801) ? [] : ['sktotal', 'wstotal'],
    ...hasPower(company, operator, 100802) ? [] : ['fktotal'],
  ],
}

const movements: PeriodReport = { powers: [2504], figures: stockFigures }

const profit: PeriodReport = {
  powers: [9001],
  figures: profitFigures,
  hidden: ({ company, operator }) => seesCost(company, operator) ? [] : ['saleprofit', 'margin'],
}

/** What the chart over some months shows, by the number that it asks with. */
const charts: [PeriodReport, string[]][] = [
  [sales, ['salecount', 'totalmoney', 'wstotal']],
  [money, ['sktotal', 'fktotal', 'wstotal']],
  [purchases, ['buycount', 'totalmoney', 'yftotal']],
  [movements, ['outcount', 'incount']],
  [profit, ['saleprofit', 'feemoney', 'margin']],
  [sales, ['salemoney', 'costmoney', 'profit']],
]

/** Its table has a column for each field of a row, and its lines run from the first month to the last. */
function chart(call: Call, query: ListQuery, [report, fields]: typeof charts[number]) {
  if (report.powers) needView(call, ...report.powers)
  const rows = stepsOf(call, query).reverse().map(({ date, begindate, enddate }) => {
    const figures = seen(report, call, begindate, enddate)
    return { date, ...Object.fromEntries(fields.map((field) => [field, figures[field]])) }
  })
  return pageOf(rows, query)
}

const profitSteps = periodSteps(profit, { shortDays: true })

export const periodReports: Reports = {
  kavrens_sale_order_statistics: periodTotal(sales),
  kavrens_sale_order_statistics_list: periodSteps(sales),
  kavrens_sale_sum_list: periodSteps(sales, { shortDays: true }),
  kavrens_buy_order_statistics: periodTotal(purchases),
  kavrens_buy_order_statistics_list: periodSteps(purchases),
  kavrens_payment_and_receipt_statistics: periodTotal(money),
  kavrens_payment_and_receipt_statistics_list: periodSteps(money),
  kavrens_stock_in_out_statistics: periodTotal(movements),
  kavrens_stock_in_out_statistics_list: periodSteps(movements),
  kavrens_analysis_statistics: periodTotal(profit),
  kavrens_analysis_statistics_list: {
    run(call, query) {
      const wanted = charts[Number(text(query.condition.viewindex) || -1)]
      if (wanted) return chart(call, query, wanted)
      needView(call, ...profit.powers!)
      return profitSteps.run(call, query)
    },
  },
}
