import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { BillHistoryBase } from '../../report/BillHistoryBase'

/** What was counted in a period. */
export class StockCheckHistory extends BillHistoryBase {
  override title = '盘点单历史'
  override readonly billType = BillType.StockCheck
  override target = 'qx.erp.bll.bill.billbllmanager.getdatalist'
  override pageId = 'getbill_in'
  override readonly placeholder = '请输入商品(名称或货号)'

  /** The service keeps some counts under types of their own. */
  override getDefaultConditionParam(): Row {
    return { ...super.getDefaultConditionParam(), cid: '-1', sinid: '-1', status: '20', ifred: false, billtype: '709,745,746', gnode: '', gfullname: '' }
  }
}
