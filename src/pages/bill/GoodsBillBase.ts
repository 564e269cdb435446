import { toRaw } from 'vue'
import type { Row } from '@/base/BasePage'
import type { BillDocument } from '@/core/bills/BillDocument'
import type { BillRefusal } from '@/core/bills/BillErrorType'
import type { BillHeader } from '@/core/bills/BillHeader'
import { type BillLine, goodsInUnit } from '@/core/bills/BillLine'
import type { DealerInfo } from '@/core/bills/DealerInfo'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { config } from '@/core/config'
import { numberOf, sumOf } from '@/core/decimals'
import { fixMoney, GetMoney } from '@/core/formatter'
import type { ApiResult } from '@/services/ApiResult'
import type { GoodsPrice, StoreQty } from '@/services/billService'
import { grossTotal, hasDiscountShare, noDiscountShare, payBack, spreadDiscount } from './billDiscount'
import { BillGoodsHelper } from './BillGoodsHelper'
import { BillMoneyCalculator } from './BillMoneyCalculator'
import { newGoodsHeader } from './goodsHeader'
import { GoodsListBase, type Store } from './GoodsListBase'
import { DealerBalance } from './parts/DealerBalance'
import { FollowUps } from './parts/FollowUps'
import { GoodsPrices } from './parts/GoodsPrices'
import { LineEditing } from './parts/LineEditing'
import type { PaidField } from './parts/Payments'
import { VoiceInput } from './parts/VoiceInput'
import { answerGoodsRefusal } from './refusals'

/** The bills of goods with a customer or a supplier: sales, purchases, their deliveries and returns. */
export abstract class GoodsBillBase extends GoodsListBase {
  /** The store is the first thing that a save asks for. */
  protected storeFirst = false
  /** Lines carry what the goods cost the company. */
  protected withCost = false
  /** The quantity of a gift can be changed. */
  readonly giftsCountable: boolean = false
  /** The keyboard for a line's discount lies at the foot of the screen, not in its middle as for other figures. */
  readonly docksDiscount: boolean = false

  readonly balance = new DealerBalance(this, () => ({ oldarap: 'total', oldprearap: 'pretotal', creditlimit: 'creditlimit' }))
  readonly prices = new GoodsPrices(this)
  readonly editing = new LineEditing(this)
  readonly followUps = new FollowUps(this)
  readonly voice = new VoiceInput(this)
  private storeChoices = 0
  /** Lines of a return as they were sold, once they have been changed. */
  private readonly sold = new WeakMap<BillLine, BillLine>()

  get calculator() { return new BillMoneyCalculator(this) }
  get discountEnable() { return BillGoodsHelper.getDiscountVisible(this.billtype) }
  get allowModifyPrice() { return Boolean(config.getErpCfg().ModifyPrice) }
  get allowModifyDiscount() { return Boolean(config.getErpCfg().ModifyDiscount) }
  /** It was made from a posted bill, as a return of its goods. */
  get isLinked() { return Boolean(this.header.isreturn) }
  override get storeEditable(): boolean { return super.storeEditable && !this.kind.fromOrder && !this.isLinked }
  /** The dealer of a posted bill stays, also while the rest of it is changed. */
  get didEditable(): boolean { return this.isDraft && this.hasEnablePower }
  /** From the list behind the name; `didEditable` is for the search. */
  get dealerChoosable(): boolean { return this.didEditable }

  override getDefaultHeader(): BillHeader {
    return { ...super.getDefaultHeader(), ...newGoodsHeader(this.billtype) }
  }

  override onHide() {
    super.onHide()
    this.voice.end()
  }

  // Dealer and store

  /** All that follows from another dealer, in this order. */
  onDidChanged(dealer: DealerInfo) {
    if (!this.dealerDetails.take(dealer)) return
    this.balance.load()
    if (!dealer.did) return
    if (dealer.sid && dealer.sid !== this.getStoreid()) this.onSidChanged({ sid: dealer.sid, fullname: dealer.sfullname })
    this.prices.offerNew()
  }

  /** A store that was chosen while the dealer's details were on their way is the later choice. */
  onDropdownDidChanged({ id }: Row) {
    const before = this.storeChoices
    this.dealerDetails.choose(Number(id), dealer => this.onDidChanged(this.storeChoices === before ? dealer : { ...dealer, sid: undefined }))
  }

  /** All that follows from another store, in this order. */
  override onSidChanged({ sid = 0, fullname = '' }: Store) {
    this.storeChoices++
    const { store } = this.kind
    const changed = sid !== this.getStoreid()
    this.header[store!.id] = sid
    this.header[store!.name] = fullname
    if (!changed) return
    this.setDataChanged(true)
    for (const line of this.list) Object.assign(line, { sid, sfullname: sid ? fullname : '', real_qty: undefined })
    void this.stock.load(sid, (line, figures) => {
      line.real_qty = figures?.real_qty
      this.hanldeCostPrice(line, figures)
    })
  }

  // Goods and prices

  override onListInsert(rows: GoodsSearchRow[] = []) {
    const lines = BillGoodsHelper.mapGoodsSearch(rows)
    if (!lines.length) return
    // They stand on the bill before their prices are there, and count from the start.
    for (const line of lines) this.reckonAnew(line)
    this.list.push(...lines)
    this.onListChanged()
    this.prices.load(this.list.slice(-lines.length))
  }

  setGoodsPrice(lines: BillLine[], prices: GoodsPrice[]) {
    if (lines.some(hasDiscountShare)) this.clearBillDiscount()
    lines.forEach((line, index) => {
      const { price, prebuyprice } = prices[index]!
      line.srcprice = price || (this.kind.taxGroup === 'buy' && prebuyprice) || 0
      line.mprice = line.isgift ? 0 : line.srcprice
      this.hanldeCostPrice(line, prices[index])
      this.reckonAnew(line)
    })
    this.onListChanged()
  }

  /** With tax and discount as the company has set them. */
  private reckonAnew(line: BillLine) {
    const { taxenable, tax, discountenable } = BillGoodsHelper.getTaxAndDiscountInfo(this.billtype)
    const usual = this.kind.taxGroup === 'buy' ? line.buydiscount : line.salediscount
    Object.assign(line, noDiscountShare, { tax: taxenable ? tax : 0, discount: discountenable && !line.isgift && usual || 100 })
    this.calculator.reCalcByMqty(line)
  }

  /** Takes the cost price that came with other figures of the line; without them the amount alone follows. */
  protected hanldeCostPrice(line: BillLine, entry?: GoodsPrice | StoreQty) {
    if (!this.withCost) return
    if (entry) line.costprice = entry.costprice ?? 0
    line.costmoney = fixMoney((line.costprice ?? 0) * (line.mqty ?? 0))
  }

  // Money

  /** Sums the lines into the header. */
  override onListChanged() {
    // Read past the proxies: hundreds of lines are summed after each key.
    this.calculator.calcGoodsMoney(toRaw(this.list), this.header)
    super.onListChanged()
  }

  override get due() {
    return numberOf(this.header.billmoney) - numberOf(this.header.money3)
  }

  /** The rest is known when all prices are. An amount that is typed meanwhile stays. */
  protected override payRest(field: PaidField) {
    const { prices, header: { [field]: before } } = this
    if (!prices.loading && !prices.incomplete) return super.payRest(field)
    this.showMessage('正在获取商品价格，请稍候')
    this.hold(prices.complete().then(() => {
      if (this.header[field] === before) super.payRest(field)
    }))
  }

  /** What this bill leaves open, as it adds to the dealer's balance; a return takes it off. */
  get billArap(): number {
    return this.kind.sign * Math.max(0, this.payments.rest) + 0
  }

  /** Nothing, as long as it isn't known what was owed before. */
  get newArap(): number | undefined {
    const { oldarap } = this.header
    return oldarap == null ? undefined : fixMoney(numberOf(oldarap) + this.billArap)
  }

  get newPrearap(): number | undefined {
    const { oldprearap, money3 } = this.header
    return oldprearap == null ? undefined : fixMoney(numberOf(oldprearap) - this.kind.sign * numberOf(money3))
  }

  /** Spreads a typed bill discount over the lines. More than they cost can't be taken off. */
  onCutoffTaxedMoneyChanged(value: number | null, old: unknown) {
    const discount = Math.min(numberOf(value), grossTotal(this.list))
    this.header.cutofftaxedmoney = discount
    if (discount === numberOf(old)) return
    this.header.cutofftaxedmoney = spreadDiscount(this.list, discount, this.calculator)
    this.onListChanged()
  }

  /** A changed bill loses its discount. Goods that come back keep what they have of it. */
  private clearBillDiscount() {
    if (this.isLinked) {
      this.header.cutofftaxedmoney = fixMoney(sumOf(this.list, 'cutofftaxedmoney'))
      return
    }
    // Long bills are looked through only where there is something to find.
    if (!hasDiscountShare(this.header)) return
    this.showMessage('商品有变动，整单优惠已清零')
    this.header.cutofftaxedmoney = spreadDiscount(this.list, 0, this.calculator)
  }

  // Lines

  /** The editor works on a copy, which would put the old prices back. */
  override onListItemEdit(index: number) {
    if (this.prices.loading) return this.showMessage('正在获取商品价格，请稍候')
    super.onListItemEdit(index)
    this.editItemCopy.checkgift = Boolean(this.editItemCopy.isgift)
  }

  /** The tap that took a quantity which was refused accepts nothing: what would be kept is not what was typed. */
  override onListItemEditOk() {
    if (!this.editing.refused) super.onListItemEditOk()
  }

  protected override takeEditedLine(line: BillLine, edited: BillLine) {
    if (edited.mprice !== line.mprice || edited.isgift) this.prices.forget(line)
    const raw = toRaw(line)
    if (this.isLinked && !this.sold.has(raw)) this.sold.set(raw, { ...raw })
    // A customer whose details came late may have moved the bill to another store meanwhile.
    const { sid, sfullname, costprice, real_qty } = raw
    Object.assign(line, toRaw(edited), { sid, sfullname, costprice, real_qty })
    // An amount that was typed before quantity and price has its tax from here.
    this.calculator.reCalcByCutOffTaxedMoney(line)
    if (this.isLinked) payBack(line, this.sold.get(raw)!, this.calculator)
    this.clearBillDiscount()
    this.hanldeCostPrice(line)
    this.onListChanged()
  }

  override async onListRemove(index: number) {
    if (!await this.confirmRemoval(index, '确定删除该商品?', goodsInUnit)) return
    this.clearBillDiscount()
    this.onListChanged()
  }

  // Storing

  /** Goods whose price never came would be stored for nothing. */
  protected override isReady() {
    this.hold(this.prices.complete())
    return super.isReady()
  }

  override getDataForSave(): BillDocument<BillLine> {
    const bill = super.getDataForSave()
    Object.assign(bill.header, { billarap: this.billArap, newarap: this.newArap, newprearap: this.newPrearap })
    return bill
  }

  protected override missing(): string | undefined {
    if (this.storeFirst && !this.getStoreid()) return '请录入仓库'
    if (!this.header.did) return this.kind.dealer === 'customer' ? '请录入客户!' : '请录入供应商!'
    if (!this.getStoreid()) return '请录入仓库!'
    if (!this.header.cid) return '请录入经手人'
    if (!this.list.length) return '请录入商品!'
  }

  protected override get takesPart(): boolean { return super.takesPart || this.isLinked }

  override async postValidate(): Promise<boolean> {
    if (!await super.postValidate()) return false
    if (!this.overpaid) return true
    const { payment, postText } = this.kind
    return this.showConfirm(`${payment}金额超出单据金额，确定${postText}吗?`, `单据金额￥${GetMoney(this.due)}，${payment}￥${GetMoney(this.payments.paid)}`)
  }

  override async onHandleError(refusal: ApiResult<BillRefusal | undefined>): Promise<boolean | void> {
    return await answerGoodsRefusal(this, refusal) ?? super.onHandleError(refusal)
  }
}
