/*
 * Sets up the inherited goods history for deliveries, which are counted by quantity instead of
 * money.
 */
import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { GoodsHistory } from '../GoodsHistory'

/** The deliveries of a period. */
export class SaleBillHistory extends GoodsHistory {
  override title = '销售历史-发货单'
  override readonly billType = BillType.Delivery
  override pageId = 'getbill_601'
  override readonly placeholder = '请输入客户、单号、备注'
  override readonly figure = 'qty'
  override readonly totalField = 'qty'
  override readonly startsBills = false

  /**
   * The search type is set after the inherited step, so that step can't replace it.
   */
  override getParam() {
    super.getParam()
    this.reportparam.searchtype = 'listandcount'
  }

  /**
   * Doesn't spread the inherited defaults, unlike the lists of sale bills and returns: a condition
   * added to GoodsHistory has to be added here too.
   */
  override getDefaultConditionParam(): Row {
    return {
      begindate: this.defaultBeginDate, enddate: this.defaultEndDate, pageid: this.pageId,
      keywords: '', dnode: '', dfullname: '', sinoutid: '-1', cid: '-1', status: '20', ifsettled: '-1', postedstatus: '-1',
      ifposted: '-1', cancelorder: 'false', iscouid: 'false', couid: '', bflag: '-1', indexcontactor: '',
    }
  }
}
