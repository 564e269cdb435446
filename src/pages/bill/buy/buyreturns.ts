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

  /** The supplier of a posted return can be changed. The customer of a posted sale return can't. */
  override get dealerChoosable(): boolean {
    return this.headerEditable && !this.isLinked
  }

  override get storeEditable(): boolean {
    return this.didEditable
  }
}
