/*
 * Configures GoodsHistory to list goods receipts, with quantity as both the figure and the total.
 * It adds no steps of its own.
 */
import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { GoodsHistory } from '../GoodsHistory'

/** The goods receipts of a period. */
export class BuyBillHistory extends GoodsHistory {
  override title = '采购历史-收货单'
  override readonly billType = BillType.GoodsReceipt
  override pageId = 'getbill_501'
  override readonly placeholder = '请输入供应商、单号、备注'
  override target = 'qx.erp.bll.bill.billbllmanager.getdatalist'
  override readonly figure = 'qty'
  override readonly totalField = 'qty'
  override readonly startsBills = false

  /**
   * The base's conditions are spread first, so the keys named here win. billtype is the text form
   * of the same constant as billType.
   */
  override getDefaultConditionParam(): Row {
    return {
      ...super.getDefaultConditionParam(),
      dnode: '', dfullname: '', sinoutid: '-1', cid: '-1', status: '20', ifsettled: '-1', billtype: String(BillType.GoodsReceipt),
      postedstatus: '-1', bflag: '-1',
    }
  }
}
