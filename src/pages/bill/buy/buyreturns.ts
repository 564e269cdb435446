import { BillType } from '@/core/bills/BillType'
import { GoodsBillBase } from '../GoodsBillBase'

export class BuyReturns extends GoodsBillBase {
  override readonly giftsCountable = true

  constructor() {
    super(BillType.PurchaseReturn)
  }

  override get didEditable(): boolean {
    return super.didEditable && !this.isLinked
  }

  /** Other than a customer, the supplier of a posted return can still be changed. */
  override get dealerChoosable(): boolean {
    return this.headerEditable && !this.isLinked
  }

  override get storeEditable(): boolean {
    return this.didEditable
  }
}
