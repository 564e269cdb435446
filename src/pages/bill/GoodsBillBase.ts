import { BillErrorType, type BillRefusal } from '@/core/bills/BillErrorType'
import { type BillLine, goodsInUnit, goodsNameAndTraits } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import { numberOf } from '@/core/decimals'
import { fixMoney, GetMoney } from '@/core/formatter'
import { PowerType } from '@/core/records'
import { showToast } from '@/platform/feedback'
import type { ApiResult } from '@/services/ApiResult'
import { billService } from '@/services/billService'
import { grossTotal, spreadDiscount } from './billDiscount'
import { BillGoodsHelper } from './BillGoodsHelper'
import { lineEdits, noDiscountShare } from './lineEdits'
import { PricedBillBase } from './PricedBillBase'
import { refusalQuestions, stockRefusals } from './refusalQuestions'

/** The bills of goods with a customer or a supplier: sales, purchases, their deliveries and returns. */
export abstract class GoodsBillBase extends PricedBillBase {
  /** The store is the first thing that a save asks for. */
  protected storeFirst = false
  /** The quantity of a gift can be changed. */
  readonly giftsCountable: boolean = false

  get discountEnable(): boolean {
    return BillGoodsHelper.getDiscountVisible(this.billtype)
  }

  get arapSettleByOrder(): boolean {
    return Boolean(this.getConfig().ArapSettleByOrder)
  }

  get goodscount(): number {
    return this.list.length
  }

  /** It was made from a posted bill, as a return of its goods. */
  get isLinked(): boolean {
    return Boolean(Number(this.header.isreturn))
  }

  get storeEditable(): boolean {
    return this.headerEditable && !this.kind.fromOrder && !this.isLinked
  }

  /** The dealer of a posted bill stays, also while the rest of it is changed. */
  get didEditable(): boolean {
    return this.isDraft && this.hasEnablePower
  }

  /** From the list behind the name; `didEditable` is for the search. */
  get dealerChoosable(): boolean {
    return this.didEditable
  }

  // Money

  protected override get due(): number {
    return numberOf(this.header.billmoney) - numberOf(this.header.money3)
  }

  /** What this bill leaves open, as it adds to the dealer's balance; a return takes it off. */
  get billArap(): number {
    return this.kind.sign * Math.max(0, this.rest) + 0
  }

  get newArap(): number {
    return fixMoney(numberOf(this.header.oldarap) + this.billArap)
  }

  get newPrearap(): number {
    return fixMoney(numberOf(this.header.oldprearap) - this.kind.sign * numberOf(this.header.money3))
  }

  /** Spreads a typed bill discount over the lines. More than they cost can't be taken off. */
  onCutoffTaxedMoneyChanged(value: number | null, old: unknown) {
    const discount = Math.min(numberOf(value), grossTotal(this.list))
    this.header.cutofftaxedmoney = discount
    if (discount === numberOf(old)) return
    this.header.cutofftaxedmoney = spreadDiscount(this.list, discount, this.calculator)
    this.onListChanged()
  }

  // Lines

  override onListItemEdit(index: number) {
    super.onListItemEdit(index)
    if (this.editItemIndex < 0) return
    Object.assign(this.editItemCopy, { _isChanged: false, checkgift: Boolean(this.editItemCopy.isgift) })
  }

  override onListItemEditOk() {
    showToast('保存成功')
    const line = this.list[this.editItemIndex]
    if (line && this.editItemCopy._isChanged) {
      // A customer whose details came late may have moved the bill to another store meanwhile.
      const { sid, sfullname, costprice, real_qty } = line
      if (this.editItemCopy.mprice !== line.mprice) this.keepPrice(line)
      Object.assign(line, this.editItemCopy, { sid, sfullname, costprice, real_qty })
      // An amount that was typed before quantity and price has its tax from here.
      this.calculator.reCalcByCutOffTaxedMoney(line)
      this.clearBillDiscount()
      this.hanldeCostPrice(line)
      this.onListChanged()
    }
    this.onHideListItemEditPouop()
  }

  override async onListRemove(index: number) {
    if (!await this.confirmRemoval(index, '确定删除该商品?', goodsInUnit)) return
    this.clearBillDiscount()
    this.onListChanged()
  }

  /** The keyboard has written the new value into the line already, the stepper has not. */
  reCalcByMqty(value: number | null, old: unknown) {
    this.onLineEdited('mqty', value, old)
  }

  reCalcByMPrice(value: number | null, old: unknown) {
    this.onLineEdited('mprice', value, old)
  }

  reCalcByDiscount(value: number | null, old: unknown) {
    this.onLineEdited('discount', value, old)
  }

  reCalcByTotalMoney(value: number | null, old: unknown) {
    this.onLineEdited('totalmoney', value, old)
  }

  /** A typed subtotal is the amount after the line's discount, where there is one. */
  reCalcByDiscountMoney(value: number | null, old: unknown) {
    this.onLineEdited(this.discountEnable ? 'discountmoney1' : 'totalmoney', value, old)
  }

  private onLineEdited(field: keyof typeof lineEdits, value: number | null, old: unknown) {
    if (numberOf(value) === numberOf(old)) return
    this.editItemCopy[field] = numberOf(value)
    this.recalculate(field)
  }

  /** A gift keeps its price for the case that it is none after all. */
  onGiftChange(isGift: boolean) {
    const line = this.editItemCopy
    if (isGift) Object.assign(line, { isgift: 1, srcprice: line.mprice, mprice: 0 })
    else Object.assign(line, { isgift: 0, mprice: numberOf(line.srcprice) })
    this.recalculate('mprice')
  }

  private recalculate(field: keyof typeof lineEdits) {
    const line = this.editItemCopy
    const { name, rule } = lineEdits[field]
    if (numberOf(line[field]) < 0) this.showMessage(`${name}必须为正数`)
    Object.assign(line, noDiscountShare, { _isChanged: true })
    this.calculator[rule](line)
  }

  // Storing

  override getDataForSave() {
    const bill = super.getDataForSave()
    const known = this.balance === 'there'
    Object.assign(bill.header, {
      billarap: this.billArap,
      newarap: known ? this.newArap : undefined,
      newprearap: known ? this.newPrearap : undefined,
    })
    return bill
  }

  protected override missing(): string | undefined {
    if (this.storeFirst && !this.getStoreid()) return '请录入仓库'
    if (!this.header.did) return this.kind.dealer === 'customer' ? '请录入客户!' : '请录入供应商!'
    if (!this.getStoreid()) return '请录入仓库!'
    if (!this.header.cid) return '请录入经手人'
    if (!this.list.length) return '请录入商品!'
  }

  /** Goods from the scan tab come uncounted: posted like that, they would leave the shop for nothing. */
  override async postValidate(): Promise<boolean> {
    if (!await super.postValidate()) return false
    const { postText } = this.kind
    const uncounted = this.list.filter(({ mqty }) => !numberOf(mqty))
    // What is made from another bill may leave some of its goods alone, but not all.
    const wrong = this.kind.fromOrder || this.isLinked ? uncounted.length === this.list.length : uncounted.length > 0
    if (wrong && !await this.showConfirm(`以下商品数量为0，确定${postText}吗?`, numbered(uncounted.map(goodsNameAndTraits)))) return false
    if (!this.overpaid) return true
    const paying = (this.kind.dealer === 'customer') === (this.kind.sign > 0) ? '收款' : '付款'
    return this.showConfirm(`${paying}金额超出单据金额，确定${postText}吗?`, `单据金额￥${GetMoney(this.due)}，${paying}￥${GetMoney(this.paid)}`)
  }

  override async onHandleError(refusal: ApiResult<BillRefusal | undefined>): Promise<boolean | void> {
    const { type, data } = refusal
    const { billid, billtype } = data?.header ?? {}
    if (billid && this.billtype !== BillType.Sale) this.header.billid = billid
    if (billtype) this.header.billtype = billtype

    const goods = (data?.body0 ?? []).map(goodsNameAndTraits)
    const stock = stockRefusals[type]
    if (stock) {
      const more = goods.length > 3 ? `等${goods.length}种商品` : ''
      this.showMessage([`${type}:${stock}`, goods.slice(0, 3).join('、') + more].filter(Boolean).join('\n'))
      return false
    }
    const question = refusalQuestions[type]
    if (!question) return super.onHandleError(refusal)

    if (!await this.showConfirm(`${type}:${question.text}`, numbered(goods))) return false
    // Only sale bills have a flag for this one: the others ask again.
    if (type !== BillErrorType.SalePrice || this.billtype === BillType.Sale) this.header[question.flag] = 1
    return true
  }

  // Follow-up pages of a posted bill

  /** Whether it can be followed by a bill of that type. */
  protected leadsTo(billtype: BillType): boolean {
    return this.isPosted && this.hasPower(billtype, PowerType.Enable)
  }

  protected get isUnsettled(): boolean {
    const { remain, settled } = this.settlement
    return remain !== 0 && settled !== 2
  }

  /** Companies settle by order or by account, and a bill keeps count of both. */
  private get settlement() {
    const { header } = this
    const [remain, total, settled] = this.arapSettleByOrder
      ? [header.jremain, header.jtotal, header.ifsettled]
      : [header.jremain_account, header.jtotal_account, header.ifsettled_account]
    return { remain: numberOf(remain), total: numberOf(total), settled: numberOf(settled) }
  }

  goToPayCustomer() {
    this.goToPay('paybycustomer')
  }

  goToPaySupplier() {
    this.goToPay('payforsupplier')
  }

  /** The payment starts with this bill to settle. What a return leaves open counts the other way. */
  private goToPay(view: string) {
    const { sign } = this.kind
    const { did, dfullname, billid, billtype, billcode, orderbillid, orderbillcode, orderbilltype, billmoney } = this.header
    const { remain, total } = this.settlement
    const line = {
      cutofftotal: 0,
      frombillid: billid,
      frombilltype: billtype,
      frombillcode: billcode,
      orderbillid,
      orderbillcode,
      orderbilltype,
      jremain: sign * remain,
      jtotal: sign * total,
      billmoney: sign * numberOf(billmoney),
      totalmoney: sign * remain,
    }
    this.openView(view, { isGotoPay: true, backFrom: true, did, dfullname, list: [line] })
  }

  goToGoodsReturns() {
    return this.exclusive('return', async () => {
      const { data } = await billService.createReturnBill<BillLine>(this.header.billid, this.billtype)
      this.openView(this.billtype === BillType.Purchase ? 'buyreturns' : 'salereturns', {
        header: data.header,
        list: data.body0?.datasource ?? [],
        backFrom: true,
        isReturnByBill: true,
      })
    }, '生成退货数据失败!')
  }

  goToGoodsDelivery() {
    this.openView('deliverygoods', { billid: this.header.billid, billtype: this.billtype })
  }

  showBillRelations() {
    this.openView('billrelations', { billid: this.header.billid, billtype: this.billtype })
  }
}

function numbered(names: unknown[]): string {
  return names.map((name, at) => `${at + 1}.${name}`).join('\n')
}
