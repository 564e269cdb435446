import type { Row } from '@/base/BasePage'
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

/** The bills related to a bill: its order, deliveries, returns and payments. */
export class BillRelations extends ReportBase<RelatedBill> {
  override title = '关联单据'
  override pagetype = '报表'
  override target = 'qx.erp.bll.bill.billbllmanager.getrelationdatalist'
  override sortFields = ['billdate']
  override groupEnable = true

  /** A bill that was opened from here was changed. The bill behind this page may be affected, and is loaded again. */
  private changed = false

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    this.changed ||= Boolean((data as Row | undefined)?.reload)
  }

  override onBackClick() {
    if (this.changed) this.finish({ reload: true })
    else super.onBackClick()
  }

  override onBackPress(): boolean {
    if (!super.onBackPress()) this.onBackClick()
    return true
  }
}
