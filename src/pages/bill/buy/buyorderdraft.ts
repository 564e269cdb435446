import { BillType } from '@/core/bills/BillType'
import { GoodsBillBase } from '../GoodsBillBase'

export class BuyOrderDraft extends GoodsBillBase {
  protected override storeFirst = true

  constructor() {
    super(BillType.Purchase)
  }

  /** Goods are received by receipts of their own. */
  get enableReceiveAndDeliveryByEnterprice(): boolean {
    return Boolean(this.getConfig().EnableReceiveAndDeliveryByEnterprice)
  }

  get payVisible(): boolean {
    return this.isUnsettled && this.leadsTo(BillType.SupplierPayment)
  }

  get returnVisible(): boolean {
    return this.leadsTo(BillType.PurchaseReturn)
  }

  get takeDeliveryVisible(): boolean {
    return this.enableReceiveAndDeliveryByEnterprice && Boolean(this.header.canpostedinqty) && this.leadsTo(BillType.Receipt)
  }
}
