/*
 * Configures FundsHistory for income bills. It shares the page id getbill with the cost history,
 * but also sends ifred as false.
 */
import { BillType } from '@/core/bills/BillType'
import { FundsHistory } from './FundsHistory'

export class OtherIncomeHistory extends FundsHistory {
  override title = '收入单历史'
  override readonly billType = BillType.Income
  override pageId = 'getbill'
  override readonly placeholder = '请输入收入名称、账户、单号、备注'
  override readonly nameField = 'cfullname'
  override readonly ownConditions = { ifsettled: '-1', ifred: false }
}
