import { BillType } from '@/core/bills/BillType'
import { PowerType } from '@/core/records'
import { ReturnBillBase } from '../ReturnBillBase'

export class BuyReturns extends ReturnBillBase {
  constructor() {
    super(BillType.PurchaseReturn)
  }

  get hasBuyPower(): boolean {
    return this.hasPower(BillType.Purchase, PowerType.Enable)
  }

  /** The supplier pays back. */
  get payVisible(): boolean {
    return this.isUnsettled && this.leadsTo(BillType.CustomerPayment)
  }
}
