import { BillType } from '@/core/bills/BillType'
import { GoodsBillBase } from '../GoodsBillBase'

export class SaleReturns extends GoodsBillBase {
  protected override withCost = true
  override readonly docksDiscount = true

  constructor() {
    super(BillType.SaleReturn)
  }

  /** Fees of the returned sale are paid back to the buyer. */
  override getDefaultHeader() {
    return { ...super.getDefaultHeader(), feecarrier: true, feeafullname: '' }
  }
}
