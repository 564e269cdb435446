import type { Methods } from '../method'
import { report } from '../reports'

/** Both methods answer alike: some pages of bill histories call the one, some the other. */
export const reportMethods: Methods = {
  'qx.erp.bll.report.reportmanager.getdatalist': report,
  'qx.erp.bll.bill.billbllmanager.getdatalist': report,
}
