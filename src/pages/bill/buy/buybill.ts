import { BillType } from '@/core/bills/BillType'
import { DeliveryBillBase } from '../DeliveryBillBase'

export class BuyBill extends DeliveryBillBase {
  override readonly giftsCountable = true
  protected override readonly openField = 'canpostedinqty'
  protected override readonly doing = '收货'

  constructor() {
    super(BillType.Receipt)
  }
}
