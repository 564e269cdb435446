import { BillType } from '@/core/bills/BillType'
import { DeliveryBillBase } from '../DeliveryBillBase'

export class SaleBill extends DeliveryBillBase {
  protected override readonly openField = 'canpostedoutqty'
  protected override readonly doing = '发货'

  constructor() {
    super(BillType.Delivery)
  }
}
