/*
 * Configures FundsHistory for cost bills. ownConditions is spread last into the default query, so
 * ifsettled '-1' wins there.
 */
import { BillType } from '@/core/bills/BillType'
import { FundsHistory } from './FundsHistory'

export class CostBillHistory extends FundsHistory {
  override title = '费用单历史'
  override readonly billType = BillType.Cost
  override pageId = 'getbill'
  override readonly placeholder = '请输入费用名称、账户、单号、备注'
  override readonly nameField = 'cfullname'
  override readonly ownConditions = { ifsettled: '-1' }
}
