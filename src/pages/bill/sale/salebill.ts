/*
 * Sets up the shared goods bill page for `BillType.Delivery`.
 */
import { BillType } from '@/core/bills/BillType'
import { GoodsBillBase } from '../GoodsBillBase'

export class SaleBill extends GoodsBillBase {
  constructor() {
    super(BillType.Delivery)
  }
}
