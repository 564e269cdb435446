import type { Methods } from '../method'
import { report } from '../reports'

/** Histories are asked of the bills' own method or of the reports', by the page's habit. */
export const reportMethods: Methods = {
  'qx.erp.bll.report.reportmanager.getdatalist': report,
  'qx.erp.bll.bill.billbllmanager.getdatalist': report,
}
