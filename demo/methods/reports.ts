import { listQuery } from '../listing'
import { needView, text, type Call, type Methods } from '../method'
import { Refusal } from '../refusal'
import { balanceReports } from '../reports/balances'
import { billReports } from '../reports/bills'
import { fundReports } from '../reports/funds'
import { periodReports } from '../reports/periods'
import { rankingReports } from '../reports/rankings'
import type { Reports } from '../reports/report'
import { stockReports } from '../reports/stock'

const reports: Reports = {
  ...balanceReports,
  ...billReports,
  ...fundReports,
  ...periodReports,
  ...rankingReports,
  ...stockReports,
}

function report(call: Call) {
  const query = listQuery(call.data)
  const pageid = text(query.condition.pageid)
  if (!Object.hasOwn(reports, pageid)) throw new Refusal(`未知报表 ${pageid}`)
  const { powers, run } = reports[pageid]!
  if (powers) needView(call, ...powers)
  return run(call, query)
}

/** Histories are asked of the bills' own method or of the reports', by the page's habit. */
export const reportMethods: Methods = {
  'qx.erp.bll.report.reportmanager.getdatalist': report,
  'qx.erp.bll.bill.billbllmanager.getdatalist': report,
}
