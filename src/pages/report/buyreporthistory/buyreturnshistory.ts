/*
 * Configures GoodsHistory to list purchase returns, through the same query target as the goods
 * receipts.
 */
import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { GoodsHistory } from '../GoodsHistory'

/** The purchase returns of a period. */
export class BuyReturnsHistory extends GoodsHistory {
  override title = '采购历史-采购退货单'
  override readonly billType = BillType.PurchaseReturn
  override pageId = 'getbill_out'
  override readonly placeholder = '请输入供应商、单号、备注'
  override target = 'qx.erp.bll.bill.billbllmanager.getdatalist'

  /**
   * Keys named after the spread replace those of the base. billtype is the plain constant here,
   * whereas the goods receipts send it as text.
   */
  override getDefaultConditionParam(): Row {
    return {
      ...super.getDefaultConditionParam(),
      dnode: '', dfullname: '', sinoutid: '-1', cid: '-1', status: '20', ifsettled: '-1', billtype: BillType.PurchaseReturn,
      postedstatus: '-1', billcode: '', remark: '', ifred: false,
    }
  }
}
