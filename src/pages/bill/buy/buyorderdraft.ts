/*
 * Ties the shared goods bill page to BillType.Purchase, with storeFirst on.
 */
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { GoodsBillBase } from '../GoodsBillBase'

export class BuyOrderDraft extends GoodsBillBase {
  protected override storeFirst = true

  constructor() {
    super(BillType.Purchase)
  }

  /** The company receives goods by separate goods receipts. */
  get enableReceiveAndDeliveryByEnterprice(): boolean {
    // Read at each access. An absent setting counts as false.
    return Boolean(config.getErpCfg().EnableReceiveAndDeliveryByEnterprice)
  }
}
