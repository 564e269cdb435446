/*
 * Configures GoodsHistory to list purchase bills by means of a page id, a bill type and starting
 * conditions.
 */
import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { GoodsHistory } from '../GoodsHistory'

/** The purchase bills of a period, drafts and deleted ones among them. */
export class BuyOrderDraftHistory extends GoodsHistory {
  override title = '采购历史-采购单'
  override readonly billType = BillType.Purchase
  override pageId = 'buy_order_track'
  override readonly placeholder = '请输入供应商、单号、备注'

  /**
   * billtype is a literal here, not derived from billType, so changing one leaves the other as it
   * is.
   */
  override getDefaultConditionParam(): Row {
    return {
      ...super.getDefaultConditionParam(),
      status: '-1', ifsettled: '-1', dfullname: '', sinoutid: '-1', cid: '-1', dnode: '', postedstatus: '-1',
      billtype: '2706',
    }
  }
}
