/*
 * Decides which next steps a bill page offers and opens the page for each. The visibility getters
 * combine the header on the page with company settings and the operator's powers, and share the
 * conditions in `leadsTo`. Paying and returning first ask the server inside `exclusive`, while the
 * other steps open their view at once with the bill's id and type. The class keeps no state of its
 * own beyond the bill it was given.
 */
import type { BasePage } from '@/base/BasePage'
import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillKind } from '@/core/bills/billKinds'
import type { BillLine } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { PowerType } from '@/core/records'
import { ApiResult } from '@/services/ApiResult'
import { billService } from '@/services/billService'
import { paymentFor, settlementOf } from '../settlement'

interface Bill extends BasePage {
  readonly billtype: number
  readonly kind: BillKind
  readonly header: BillHeader
  readonly isPosted: boolean
  doLoadDataByBillId(billid: number): Promise<void>
}

/** What an operator can do next with a posted bill of goods: pay it, deliver or return its goods, and see all related bills. */
export class FollowUps {
  constructor(private readonly bill: Bill) {}

  private get isReturn() { return this.bill.kind.sign < 0 }
  private get buying() { return this.bill.kind.taxGroup === 'buy' }
  private get arapSettleByOrder() { return Boolean(config.getErpCfg().ArapSettleByOrder) }

  /**
   * The step needs a posted bill, a kind that is not `fromOrder`, and the operator's Enable power
   * for the bill type the step leads to, not for the present one.
   */
  private leadsTo(billtype: BillType): boolean {
    return this.bill.isPosted && !this.bill.kind.fromOrder && config.hasPower(billtype, PowerType.Enable)
  }

  /**
   * Judged by the header on the page, which may be out of date by the time the button is pressed.
   * That is why `pay` checks again.
   */
  get payVisible(): boolean {
    const { header, kind } = this.bill
    return settlementOf(header, this.arapSettleByOrder).open
      && this.leadsTo(kind.payment === '收款' ? BillType.CustomerPayment : BillType.SupplierPayment)
  }

  get returnVisible(): boolean {
    return !this.isReturn && this.leadsTo(this.buying ? BillType.PurchaseReturn : BillType.SaleReturn)
  }

  /** Goods receipts are separate bills only in companies that have switched them on. */
  get takeDeliveryVisible(): boolean {
    if (this.isReturn || !this.buying || !config.getErpCfg().EnableReceiveAndDeliveryByEnterprice) return false
    // An open quantity of 0 hides the step just as a missing one does.
    return Boolean(this.bill.header.canpostedinqty) && this.leadsTo(BillType.GoodsReceipt)
  }

  get sendDeliveryVisible(): boolean {
    return !this.isReturn && !this.buying && Boolean(this.bill.header.canpostedoutqty) && this.leadsTo(BillType.Delivery)
  }

  /**
   * Opens a payment for what is still open. The bill is fetched first: it may have been paid from another phone, or by
   * a payment whose answer was lost.
   */
  private pay(viewname: string) {
    const { bill, bill: { billtype, kind, header: { billid } }, arapSettleByOrder } = this
    return bill.exclusive('pay', async () => {
      const { data: { header } } = await billService.getFullData({ billid, billtype })
      // Both the check and the payment take the fetched header, not the page's, so the payment
      // starts from the amount that is open now.
      if (settlementOf(header, arapSettleByOrder).open) return bill.openView(viewname, paymentFor(header, kind.sign, arapSettleByOrder))
      bill.showMessage('该单据已结清')
      // The page still shows the old amounts here. The work given to `exclusive` ends without
      // waiting for this load.
      void bill.doLoadDataByBillId(billid)
    })
  }

  goToPayCustomer() { this.pay('paybycustomer') }
  goToPaySupplier() { this.pay('payforsupplier') }

  goToGoodsReturns() {
    const { bill, bill: { billtype, header } } = this
    return bill.exclusive('return', async () => {
      const { data } = await billService.createReturnBill<BillLine>(header.billid, billtype)
      // Without a header there is no return to open, so this counts as a failure. Missing lines do
      // not: the view then gets an empty list.
      if (!data?.header) throw new ApiResult('error')
      bill.openView(this.buying ? 'buyreturns' : 'salereturns', {
        header: data.header,
        list: data.body0?.datasource ?? [],
        backFrom: true,
        isReturnByBill: true,
      })
    }, '生成退货数据失败!')
  }

  goToGoodsDelivery() { this.open('deliverygoods') }
  showBillRelations() { this.open('billrelations') }

  private open(viewname: string) {
    const { billtype, header: { billid } } = this.bill
    this.bill.openView(viewname, { billid, billtype })
  }
}
