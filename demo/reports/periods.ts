import { text } from '../fields'
import { pageOf, type ListQuery } from '../listing'
import { needView, type Call } from '../method'
import { money, movements, profit, purchases, sales, seenFigures, type PeriodReport } from './periodfigures'
import type { Report, Reports } from './report'
import { stepsOf, type Step } from './steps'

/** The figures of a whole period. */
const periodTotal = (report: PeriodReport): Report => ({
  powers: report.powers,
  run: (call, { condition }) => ({ datasource: [], rowcount: 0, sumdatasource: seenFigures(report, call)(text(condition.begindate), text(condition.enddate)) }),
})

/** The figures of each day or month of a period. */
const periodSteps = (report: PeriodReport, { shortDays = false } = {}): Report => ({
  powers: report.powers,
  run(call, query) {
    // Figures are worked out only for the rows of the page that is asked for.
    const { datasource, rowcount } = pageOf(stepsOf(call, query), query)
    const figuresOf = seenFigures(report, call)
    const labels = ({ date, enddate }: Step) => shortDays ? { date: date === enddate ? date.slice(5) : date } : { date, billdate: enddate }
    return { datasource: datasource.map(step => ({ ...labels(step), ...figuresOf(step.begindate, step.enddate) })), rowcount }
  },
})

/** The figures of each chart over several months, by the `viewindex` with which it asks. */
const charts: [PeriodReport, string[]][] = [
  [sales, ['salecount', 'totalmoney', 'wstotal']],
  [money, ['sktotal', 'fktotal', 'wstotal']],
  [purchases, ['buycount', 'totalmoney', 'yftotal']],
  [movements, ['outcount', 'incount']],
  [profit, ['saleprofit', 'feemoney', 'margin']],
  [sales, ['salemoney', 'costmoney', 'profit']],
]

/** The rows of a chart, earliest first, with only the figures that it shows. */
function chart(call: Call, query: ListQuery, [report, fields]: typeof charts[number]) {
  if (report.powers) needView(call, ...report.powers)
  const figuresOf = seenFigures(report, call)
  const rows = stepsOf(call, query).reverse().map(({ date, begindate, enddate }) => {
    const figures = figuresOf(begindate, enddate)
    return { date, ...Object.fromEntries(fields.map(field => [field, figures[field]])) }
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
