import { HIDDEN } from '../kinds/kind'
import { listQuery, pageOf, type ListQuery } from '../listing'
import { text, type Call, type Methods } from '../method'
import { salesBetween, salesFigures } from '../records/sales'
import { hasPower, seesCost } from '../records/staff'
import { Refusal } from '../refusal'

/** Reports by their ids; each is derived from the bills at the moment it is asked for. */
const reports: Record<string, (call: Call, query: ListQuery) => object> = {
  /** Sales a day, with their sum. The home tab asks for it whoever signs in, so it hides rather than refuses. */
  kavrens_sale_order_statistics(call, query) {
    const { company, operator } = call
    const { begindate, enddate } = query.condition
    const sales = salesBetween(company, text(begindate), text(enddate))
    const seen = (figures: ReturnType<typeof salesFigures>) => {
      if (!hasPower(company, operator, 604)) return { salecount: HIDDEN, totalmoney: HIDDEN, profit: HIDDEN }
      return seesCost(company, operator) ? figures : { ...figures, profit: HIDDEN }
    }
    const days = [...new Set(sales.map((sale) => sale.header.billdate))].sort().reverse()
    return {
      ...pageOf(days.map((date) => ({ date, ...seen(salesFigures(sales.filter((sale) => sale.header.billdate === date))) })), query),
      sumdatasource: seen(salesFigures(sales)),
    }
  },
}

export const reportMethods: Methods = {
  'qx.erp.bll.report.reportmanager.getdatalist'(call) {
    const query = listQuery(call.data)
    const pageid = text(query.condition.pageid)
    if (!Object.hasOwn(reports, pageid)) throw new Refusal(`未知报表 ${pageid}`)
    return reports[pageid]!(call, query)
  },
}
