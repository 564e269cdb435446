/*
 * Supplies the query target, the page id and the default filters with which the base class lists
 * transfers.
 */
import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { BillHistoryBase } from '../../report/BillHistoryBase'

/** The history of transfers between the company's stores. */
export class StockAllocationHistory extends BillHistoryBase {
  override title = '调拨单历史'
  override readonly billType = BillType.Transfer
  override target = 'qx.erp.bll.bill.billbllmanager.getdatalist'
  override pageId = 'getbill_samemove'
  override readonly placeholder = '请输入商品(名称或货号)、单号、备注'

  /**
   * The base class takes these as its filters on load. They are spread over its own dates and page
   * fields, so a key set here wins.
   */
  override getDefaultConditionParam(): Row {
    return {
      ...super.getDefaultConditionParam(), billcode: '', remark: '', status: '20', ifred: 'false', cid: '-1', soutid: '-1', sinid: '-1',
      ifsettled: '-1', billtype: String(BillType.Transfer), showstopstatus: '2', showstop: '2',
    }
  }
}
