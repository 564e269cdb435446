/*
 * Sets up the inherited goods history for sale bills, with the bill's money as the total and a
 * wide set of conditions.
 */
import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { GoodsHistory } from '../GoodsHistory'

/** The sale bills of a period, drafts and deleted ones among them. */
export class SaleOrderHistory extends GoodsHistory {
  override title = '销售历史-销售单'
  override readonly billType = BillType.Sale
  override pageId = 'sale_order_track_all'
  override readonly placeholder = '请输入客户、单号、备注'
  override readonly totalField = 'billmoney'

  /**
   * The inherited defaults come first, so that a condition named in both takes the value given
   * here. Status starts at '-1', whereas deliveries and returns start at '20', so drafts and
   * deleted bills aren't left out.
   */
  override getDefaultConditionParam(): Row {
    return {
      ...super.getDefaultConditionParam(),
      status: '-1', ifsettled: '-1', ifposted: '-1', dfullname: '', cfullname: '', sinoutfullname: '', billcode: '', remark: '',
      cancelorder: 'false', customerremark: '', createtype: '-1', sinoutid: '-1', snode: '', cid: '-1', did: '', dnode: '',
      period: '', creatorfullname: '', postorfullname: '', orderbusinesstype: '', ordersettle: '-1', postedstatus: '-1',
      indexcontactor: '', phone: '', conaddress: '', afullname1: '', afullname2: '', salecustomerremark: '',
      usedeal1: 0, usedeal2: 0, usedeal3: 0,
    }
  }
}
