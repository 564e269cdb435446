import { billKind } from '@/core/bills/billKinds'
import { BillType } from '@/core/bills/BillType'
import { BillHistoryBase, type HistoryTab } from './BillHistoryBase'

type Sibling = [text: string, billtype: BillType]

const siblings: Record<'sale' | 'buy', Sibling[]> = {
  sale: [['销售单', BillType.Sale], ['退货单', BillType.SaleReturn], ['发货单', BillType.Delivery]],
  buy: [['采购单', BillType.Purchase], ['退货单', BillType.PurchaseReturn], ['收货单', BillType.GoodsReceipt]],
}

/** The history of one type of goods bill. Tabs lead to the histories of related types. */
export abstract class GoodsHistory extends BillHistoryBase {
  /** The field with the figure of a row, and the one with the total over all rows. */
  readonly figure: 'qty' | 'taxedmoney' = 'taxedmoney'
  readonly totalField: 'qty' | 'taxedmoney' | 'billmoney' = 'taxedmoney'

  get side(): 'sale' | 'buy' {
    return this.kind.dealer === 'customer' ? 'sale' : 'buy'
  }

  override get tabs(): HistoryTab[] {
    return siblings[this.side].filter(([, type]) => type === this.billType || this.offers(type))
      .map(([text, type]) => ({ text, view: type === this.billType ? undefined : billKind(type).history }))
  }

  /** Deliveries and goods receipts exist only where the company has switched them on. */
  private offers(type: BillType): boolean {
    const followsOrder = type === BillType.Delivery || type === BillType.GoodsReceipt
    return (this.enableDelivery || !followsOrder) && this.hasViewPower(type)
  }
}
