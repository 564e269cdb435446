/*
 * Configures FundsHistory for receipts from customers. Rows show dfullname, and the query starts
 * with empty dnode and dfullname conditions.
 */
import { BillType } from '@/core/bills/BillType'
import { FundsHistory } from './FundsHistory'

export class PayByCustomerHistory extends FundsHistory {
  override title = '收款单历史'
  override readonly billType = BillType.CustomerPayment
  override pageId = 'getskbill'
  override readonly placeholder = '请输入客户、单号、备注、账户'
  override readonly nameField = 'dfullname'
  override readonly ownConditions = { dnode: '', dfullname: '', ifred: false }
}
