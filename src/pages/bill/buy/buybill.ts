/*
 * Ties the shared goods bill page to goods receipts, with giftsCountable on.
 */
import { BillType } from '@/core/bills/BillType'
import { GoodsBillBase } from '../GoodsBillBase'

export class BuyBill extends GoodsBillBase {
  override readonly giftsCountable = true

  constructor() {
    super(BillType.GoodsReceipt)
  }
}
