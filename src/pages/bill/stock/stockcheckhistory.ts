import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { BillHistoryBase } from '../../report/BillHistoryBase'

/** The history of stock checks. */
export class StockCheckHistory extends BillHistoryBase {
  override title = '盘点单历史'
  override readonly billType = BillType.StockCheck
  override target = 'qx.erp.bll.bill.billbllmanager.getdatalist'
  override pageId = 'getbill_in'
  override readonly placeholder = '请输入商品(名称或货号)'

  /** The service stores some stock checks under the types 745 and 746. */
  override getDefaultConditionParam(): Row {
    return { ...super.getDefaultConditionParam(), cid: '-1', sinid: '-1', status: '20', ifred: false, billtype: '709,745,746', gnode: '', gfullname: '' }
  }
}
