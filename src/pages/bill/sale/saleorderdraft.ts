/*
 * Extends the goods bill page for `BillType.Sale` with fees, a breakdown of the total, and the
 * approval or refusal of online shop orders. A fee selector result is written into the header,
 * after which the inherited `onListChanged` brings the bill's amount up to date. Approval and
 * refusal each run inside `exclusive`; approval ends on the bill that the server made, refusal
 * finishes the page.
 */
import { BillType } from '@/core/bills/BillType'
import { numberOf } from '@/core/decimals'
import { fixMoney } from '@/core/formatter'
import { showToast } from '@/platform/feedback'
import { billService } from '@/services/billService'
import type { FeeSelectorResult } from '../../selector/feeselector'
import { GoodsBillBase } from '../GoodsBillBase'

export class SaleOrderDraft extends GoodsBillBase {
  protected override withCost = true
  protected override storeFirst = true
  /**
   * Sent to the server as the reason when the order is refused.
   */
  rejectMessage = ''

  constructor() {
    super(BillType.Sale)
  }

  override getDefaultHeader() {
    return { ...super.getDefaultHeader(), feeafullname: '' }
  }

  // What makes the bill's amount differ from the prices of its goods

  /** The tax before the bill discount, which is taken off the amount with tax. */
  get taxBeforeDiscount(): number {
    // Without `discountmoney1` the lines count as undiscounted, so `totalmoney` stands in for it.
    const { totalmoney, discountmoney1 = totalmoney, taxmoney } = this.header
    return taxmoney ? fixMoney(this.beforeDiscount - numberOf(discountmoney1)) : 0
  }

  /** The amount taken off by discounts on the lines and by coupons. */
  get reduction(): number {
    return fixMoney(numberOf(this.header.totalmoney) + this.taxBeforeDiscount - this.beforeDiscount)
  }

  /**
   * The bill discount is added back: 195.42 + 1.67 = 197.09.
   */
  private get beforeDiscount(): number {
    return numberOf(this.header.taxedmoney) + numberOf(this.header.cutofftaxedmoney)
  }

  // Fees

  onFeeListChanged(result: FeeSelectorResult | undefined) {
    if (!result?.changed || !this.headerEditable) return
    const feelist = result.feelist.filter(fee => Number(fee.money) > 0)
    // Rounded at each step, so that binary fractions don't pile up in the sum.
    const feemoney = feelist.reduce((sum, fee) => fixMoney(sum + Number(fee.money)), 0)
    // `paytype` is a string, and '0' would count as true in the choice of `afmoney` below.
    const feecarrier = Number(result.paytype)
    Object.assign(this.header, {
      feecarrier,
      feelist,
      feemoney,
      feeafullname: feelist.map(fee => fee.fullname).join(','),
      feeaid: result.accountInfo.aid,
      feeaccountname: result.accountInfo.afullname,
      afmoney: feecarrier ? 0 : feemoney,
    })
    // Must come after the header is filled, as fees borne by the buyer are part of the bill's
    // amount.
    this.onListChanged()
  }

  // Orders from the online shop

  async doAudit() {
    const question = `审核后将转为正式销售单,请确认对编号为【${this.header.billcode ?? ''}】的商城订单执行此操作吗？`
    if (await this.showConfirm('商城订单审核', question)) await this.doReceive()
  }

  private doReceive() {
    return this.exclusive('audit', async () => {
      if (!await this.storing.mayMake()) return
      const { billid } = this.header
      const made = await this.storing.make(billService.receiveShopOrder({ billid, billtype: this.billtype, fromsys: 1 }))
      showToast('操作成功')
      // The draft gives way to the bill whose id `make` returned.
      this.replaceView(this.viewname, { billid: made })
    })
  }

  refuse() {
    this.control<{ show(): void }>('rejectModal')?.show()
  }

  doRefuse() {
    return this.exclusive('refuse', async () => {
      const { billid, billcode, profileid } = this.header
      await billService.cancelShopOrder({ billid, billtype: this.billtype, billcode, reason: this.rejectMessage, profileid })
      this.finishWith('操作成功')
    })
  }
}
