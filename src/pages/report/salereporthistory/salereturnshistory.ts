/*
 * Sets up the inherited goods history for sales returns, with the bill's money as the total.
 */
import type { Row } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { GoodsHistory } from '../GoodsHistory'

/** The sales returns of a period. */
export class SaleReturnsHistory extends GoodsHistory {
  override title = '销售历史-销售退货单'
  override readonly billType = BillType.SaleReturn
  override pageId = 'getbill_602'
  override readonly placeholder = '请输入客户、单号、备注'
  override readonly totalField = 'billmoney'

  /**
   * Values here win over the inherited ones because they are spread later. The flags differ in
   * type: cancelorder is a boolean, ifred the text 'false'.
   */
  override getDefaultConditionParam(): Row {
    return {
      ...super.getDefaultConditionParam(),
      dnode: '', dfullname: '', sinoutid: '-1', cid: '-1', status: '20', ifsettled: '-1', billtype: '2129',
      cancelorder: false, indexcontactor: '', cfullname: '', sinoutfullname: '', billcode: '', remark: '', fromsys: '-1',
      ifred: 'false', cnode: '', usedeal1: 0, usedeal2: 0, usedeal3: 0, dealsfullname: '', deal1id: '', deal2id: '',
    }
  }
}
