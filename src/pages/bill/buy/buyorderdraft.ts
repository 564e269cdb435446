import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { GoodsBillBase } from '../GoodsBillBase'

export class BuyOrderDraft extends GoodsBillBase {
  protected override storeFirst = true

  constructor() {
    super(BillType.Purchase)
  }

  /** Goods are received by receipts of their own. */
  get enableReceiveAndDeliveryByEnterprice(): boolean {
    return Boolean(config.getErpCfg().EnableReceiveAndDeliveryByEnterprice)
  }
}
