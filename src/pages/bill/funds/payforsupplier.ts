/*
 * Configures ArapBillBase for payments to suppliers, with aptotal as the arrears field.
 */
import { BillType } from '@/core/bills/BillType'
import { ArapBillBase } from './ArapBillBase'

export class PayForSupplier extends ArapBillBase {
  override readonly arrears = 'aptotal'
  override readonly chooseText = '单据选择'

  constructor() {
    super(BillType.SupplierPayment)
  }
}
