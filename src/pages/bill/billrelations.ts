import { ReportBase } from '../report/ReportBase'

interface RelatedBill {
  billid: number
  billtype: number
  billdate: string
  billcode: string
  billname: string
  status: number
  cfullname: string
  taxedmoney: number
  _isGroupFirst?: boolean
}

/** What came before a bill and what came of it: its order, deliveries, returns and payments. */
export class BillRelations extends ReportBase<RelatedBill> {
  override title = '关联单据'
  override pagetype = '报表'
  override target = 'qx.erp.bll.bill.billbllmanager.getrelationdatalist'
  override sortFields = ['billdate']
  override groupEnable = true
  override readonly followsBills = true
}
