import { HIDDEN } from '../kinds/kind'
import { pageOf } from '../listing'
import { text, type Call, type Fields } from '../method'
import type { Company } from '../records/company'
import { buyFigures, moneyFigures, profitFigures, saleFigures } from '../records/figures'
import { hasPower, seesCost } from '../records/staff'
import type { Report, Reports } from './report'
import { stepsOf } from './steps'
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
export const periodTotal = (report: PeriodReport): Report => ({
  powers: report.powers,
  run: (call, { condition }) => ({ datasource: [], rowcount: 0, sumdatasource: seen(report, call, text(condition.begindate), text(condition.enddate)) }),
})

/** The same figures for each of its days or months. */
export const periodSteps = (report: PeriodReport): Report => ({
  powers: report.powers,
  run: (call, query) => pageOf(stepsOf(call, query).map(({ date, begindate, enddate }) =>
    ({ date, billdate: enddate, ...seen(report, call, begindate, enddate) })), query),
})

/** The home tab asks for them whoever signs in, so they hide rather than refuse. */
const sales: PeriodReport = {
  figures: saleFigures,
  hidden: (call) => [
    ...[604, 2002, 9002].some((code) => hasPower(call.company, call.operator, code)) ? [] : ['salecount', 'totalmoney'],
    ...seesCost(call.company, call.operator) ? [] : ['costmoney', 'profit'],
  ],
}

const money: PeriodReport = {
  powers: [100801, 100802],
  figures: moneyFigures,
  hidden: ({ company, operator }) => [
    ...hasPower(company, operator, 100801) ? [] : ['sktotal', 'wstotal'],
    ...hasPower(company, operator, 100802) ? [] : ['fktotal'],
  ],
}

const profit: PeriodReport = {
  powers: [9001],
  figures: profitFigures,
  hidden: ({ company, operator }) => seesCost(company, operator) ? [] : ['saleprofit', 'margin'],
}

export const periodReports: Reports = {
  kavrens_sale_order_statistics: periodTotal(sales),
  kavrens_sale_order_statistics_list: periodSteps(sales),
  kavrens_buy_order_statistics: periodTotal({ powers: [21240], figures: buyFigures }),
  kavrens_payment_and_receipt_statistics: periodTotal(money),
  kavrens_stock_in_out_statistics: periodTotal({ powers: [2504], figures: stockFigures }),
  kavrens_analysis_statistics: periodTotal(profit),
}
