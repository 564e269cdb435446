import { BillType } from '@/core/bills/BillType'
import { ArapBillBase } from './ArapBillBase'

export class PayByCustomer extends ArapBillBase {
  override readonly payment = '收款'
  override readonly arrears = 'artotal'
  override readonly chooseText = '待收款单据'

  constructor() {
    super(BillType.CustomerPayment)
  }
}
