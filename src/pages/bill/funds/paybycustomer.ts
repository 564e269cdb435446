/*
 * Configures ArapBillBase for receipts from customers, with artotal as the arrears field.
 */
import { BillType } from '@/core/bills/BillType'
import { ArapBillBase } from './ArapBillBase'

export class PayByCustomer extends ArapBillBase {
  override readonly arrears = 'artotal'
  override readonly chooseText = '待收款单据'

  constructor() {
    super(BillType.CustomerPayment)
  }
}
