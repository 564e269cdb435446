/*
 * Answers with the sales of a period, one row for a day that has sales, latest first, and their
 * sum. The sales are fetched once and split by `billdate`; rows and sum both pass through `seen`,
 * so they hide the same figures.
 */
import { HIDDEN } from '../kinds/kind'
import { pageOf } from '../listing'
import { text } from '../method'
import { salesBetween, salesFigures } from '../records/sales'
import { hasPower, seesCost } from '../records/staff'
import type { Reports } from './report'

export const salesReports: Reports = {
  /** Sales a day, with their sum. The home tab asks for it whoever signs in, so it hides rather than refuses. */
  kavrens_sale_order_statistics: {
    run(call, query) {
      const { company, operator } = call
      const { begindate, enddate } = query.condition
      const sales = salesBetween(company, text(begindate), text(enddate))
      const seen = (figures: ReturnType<typeof salesFigures>) => {
        // Without this power all three figures are hidden; with it, only the profit still depends
        // on `seesCost`.
        if (!hasPower(company, operator, 604)) return { salecount: HIDDEN, totalmoney: HIDDEN, profit: HIDDEN }
        return seesCost(company, operator) ? figures : { ...figures, profit: HIDDEN }
      }
      const days = [...new Set(sales.map((sale) => sale.header.billdate))].sort().reverse()
      return {
        ...pageOf(days.map((date) => ({ date, ...seen(salesFigures(sales.filter((sale) => sale.header.billdate === date))) })), query),
        sumdatasource: seen(salesFigures(sales)),
      }
    },
  },
}
