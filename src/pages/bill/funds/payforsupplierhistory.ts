/*
 * Configures FundsHistory for payments to suppliers. Its own conditions are those of the receipts
 * history without ifred.
 */
import { BillType } from '@/core/bills/BillType'
import { FundsHistory } from './FundsHistory'

export class PayForSupplierHistory extends FundsHistory {
  override title = '付款单历史'
  override readonly billType = BillType.SupplierPayment
  override pageId = 'getfkbill'
  override readonly placeholder = '请输入供应商、单号、备注、账户'
  override readonly nameField = 'dfullname'
  override readonly ownConditions = { dnode: '', dfullname: '' }
}
