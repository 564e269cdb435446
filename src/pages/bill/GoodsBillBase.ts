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

/** The figures of a line that decide its money. */
const moneyFields = ['mqty', 'mprice', 'discount', 'isgift', 'totalmoney', 'discountmoney1'] as const

/** The bills of goods with a customer or a supplier: sales, purchases, their deliveries and returns. */
export abstract class GoodsBillBase extends GoodsListBase {
  /** If several entries are missing, a save asks for the store first. */
  protected storeFirst = false
  /** Lines carry what the goods cost the company. */
  protected withCost = false
  /** The quantity of a gift can be changed. */
  readonly giftsCountable: boolean = false
  /** The keyboard for a line's discount lies at the foot of the screen. For other figures it lies in the middle. */
  readonly docksDiscount: boolean = false

  readonly balance = new DealerBalance(this, () => ({ oldarap: 'total', oldprearap: 'pretotal', creditlimit: 'creditlimit' }))
  readonly prices = new GoodsPrices(this)
  readonly editing = new LineEditing(this)
  readonly followUps = new FollowUps(this)
  readonly voice = new VoiceInput(this)
  private storeChoices = 0
  /** What the operator entered while prices were missing, each with its name on the screen. */
  private readonly waitingEntries: { name: string, run: () => void }[] = []
  /** Changed lines of a return, each with a copy of the line as it was sold. */
  private readonly sold = new WeakMap<BillLine, BillLine>()

  get calculator() { return new BillMoneyCalculator(this) }
  get discountEnable() { return BillGoodsHelper.getDiscountVisible(this.billtype) }
  get allowModifyPrice() { return Boolean(config.getErpCfg().ModifyPrice) }
  get allowModifyDiscount() { return Boolean(config.getErpCfg().ModifyDiscount) }
  /** The bill returns goods of a posted bill, and was made from it. */
  get isLinked() { return Boolean(this.header.isreturn) }
  override get storeEditable(): boolean { return super.storeEditable && !this.kind.fromOrder && !this.isLinked }
  /** The dealer can be searched by name. A posted bill keeps its dealer, even while the rest of it is changed. */
  get didEditable(): boolean { return this.isDraft && this.hasEnablePower }
  /** The dealer can be chosen from the list that a tap on the name opens. */
  get dealerChoosable(): boolean { return this.didEditable }

  override getDefaultHeader(): BillHeader {
    return { ...super.getDefaultHeader(), ...newGoodsHeader(this.billtype) }
  }

  override onHide() {
    super.onHide()
    this.voice.end()
  }

  // Dealer and store

  /** Takes another dealer. All that follows from the change is done here, in this order. */
  onDidChanged(dealer: DealerInfo) {
    if (!this.dealerDetails.take(dealer)) return
    this.balance.load()
    this.prices.keepPresent()
    if (!dealer.did) return
    if (dealer.sid && dealer.sid !== this.getStoreid()) this.onSidChanged({ sid: dealer.sid, fullname: dealer.sfullname })
    this.prices.offerNew()
  }

  /**
   * A dealer brings a default store. It is not used if the operator has chosen a store while the dealer's details were
   * loading.
   */
  onDropdownDidChanged({ id }: Row) {
    const before = this.storeChoices
    this.dealerDetails.choose(Number(id), dealer => this.onDidChanged(this.storeChoices === before ? dealer : { ...dealer, sid: undefined }))
  }

  /** Takes another store. All that follows from the change is done here, in this order. */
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

  // Lines and prices

  override onListInsert(rows: GoodsSearchRow[] = []) {
    const lines = BillGoodsHelper.mapGoodsSearch(rows)
    if (!lines.length) return
    // The lines are added before their prices arrive. Their quantities count at once. An unknown price is undefined, so
    // that the operator can type 0.
    for (const line of lines) this.recalculate(Object.assign(line, { mprice: undefined }))
    this.list.push(...lines)
    this.onListChanged()
    this.prices.load(this.list.slice(-lines.length))
  }

  setGoodsPrice(lines: BillLine[], prices: GoodsPrice[]) {
    if (lines.some(hasDiscountShare)) this.clearBillDiscount()
    lines.forEach((line, index) => {
      const { price, prebuyprice } = prices[index]!
      // A line keeps a discount that was typed before its first price came.
      const discount = line.mprice === undefined ? line.discount : undefined
      line.srcprice = price || (this.kind.taxGroup === 'buy' && prebuyprice) || 0
      line.mprice = line.isgift ? 0 : line.srcprice
      this.hanldeCostPrice(line, prices[index])
      this.recalculate(line, discount)
    })
    this.onListChanged()
  }

  /**
   * Calculates a line from its quantity and price, with the company's tax and the given discount, else the product's
   * usual one. The line loses its share of the bill discount.
   */
  private recalculate(line: BillLine, discount?: number) {
    const { taxenable, tax, discountenable } = BillGoodsHelper.getTaxAndDiscountInfo(this.billtype)
    const usual = this.kind.taxGroup === 'buy' ? line.buydiscount : line.salediscount
    Object.assign(line, noDiscountShare, { tax: taxenable ? tax : 0, discount: discountenable && !line.isgift && (discount ?? usual) || 100 })
    this.calculator.reCalcByMqty(line)
  }

  /**
   * Updates what the goods of a line cost the company. A new cost price may come with the prices or the stock of the
   * line (`entry`).
   */
  protected hanldeCostPrice(line: BillLine, entry?: GoodsPrice | StoreQty) {
    if (!this.withCost) return
    if (entry) line.costprice = entry.costprice ?? 0
    line.costmoney = fixMoney((line.costprice ?? 0) * (line.mqty ?? 0))
  }

  // Money

  /** Adds up the lines in the header. */
  override onListChanged() {
    // Vue's proxies are too slow here: after each key hundreds of lines may have to be added up.
    this.calculator.calcGoodsMoney(toRaw(this.list), this.header)
    super.onListChanged()
  }

  override get due() {
    return numberOf(this.header.billmoney) - numberOf(this.header.money3)
  }

  /** Pays the rest of the bill from one account, once all prices are known. An amount that is typed in the meantime stays. */
  protected override payRest(field: PaidField) {
    const { [field]: before } = this.header
    this.withPrices(this.payments.completeText, () => {
      if (this.header[field] === before) super.payRest(field)
    })
  }

  /** Runs at once, or after the prices that are still missing have come. The bill is not stored before that. */
  private withPrices(name: string, run: () => void) {
    const { prices } = this
    if (!prices.loading && !prices.incomplete) return run()
    this.showMessage('正在获取商品价格，请稍候')
    this.waitingEntries.push({ name, run })
    this.hold(prices.complete().then(() => this.waitingEntries.splice(0).forEach(entry => entry.run()), (error: unknown) => {
      this.dropWaitingEntries()
      throw error
    }))
  }

  /** Names the entries in a dialog: an operator who missed a short message would post the bill without them. */
  private dropWaitingEntries() {
    const names = new Set(this.waitingEntries.splice(0).map(({ name }) => `“${name}”`))
    if (names.size) void this.tell('获取商品价格失败', `${[...names].join('、')}未生效，请重新录入`)
  }

  /** By how much the unpaid amount changes the dealer's balance. A return lowers it. The `+ 0` turns -0 into 0. */
  get billArap(): number {
    return this.kind.sign * Math.max(0, this.payments.rest) + 0
  }

  /** The dealer's balance after this bill. Undefined if the balance before the bill isn't known. */
  get newArap(): number | undefined {
    const { oldarap } = this.header
    return oldarap == null ? undefined : fixMoney(numberOf(oldarap) + this.billArap)
  }

  get newPrearap(): number | undefined {
    const { oldprearap, money3 } = this.header
    return oldprearap == null ? undefined : fixMoney(numberOf(oldprearap) - this.kind.sign * numberOf(money3))
  }

  /** Spreads a typed bill discount over the lines. The discount can't exceed what the lines cost. */
  onCutoffTaxedMoneyChanged(value: number | null, old: unknown) {
    this.header.cutofftaxedmoney = numberOf(old)
    this.withPrices('优惠', () => {
      const discount = Math.min(numberOf(value), grossTotal(this.list))
      if (discount === this.header.cutofftaxedmoney) return
      this.header.cutofftaxedmoney = spreadDiscount(this.list, discount, this.calculator)
      this.onListChanged()
    })
  }

  /** A changed bill loses its discount. The lines of a return keep the shares that they had when they were sold. */
  private clearBillDiscount() {
    if (this.isLinked) {
      this.header.cutofftaxedmoney = fixMoney(sumOf(this.list, 'cutofftaxedmoney'))
      return
    }
    // Without a discount there is no need to calculate all lines of a long bill.
    if (!hasDiscountShare(this.header)) return
    this.showMessage('商品有变动，整单优惠已清零')
    this.header.cutofftaxedmoney = spreadDiscount(this.list, 0, this.calculator)
  }

  // Lines

  /**
   * The line editor stays closed while prices are loading: it works on a copy of the line, which would put the old
   * price back.
   */
  override onListItemEdit(index: number) {
    if (this.prices.loading) return this.showMessage('正在获取商品价格，请稍候')
    super.onListItemEdit(index)
    this.editing.begin(this.editItemCopy)
    this.editItemCopy.checkgift = Boolean(this.editItemCopy.isgift)
  }

  /**
   * A tap on the button also takes the number that is being typed. If that quantity is refused, the editor stays open:
   * it would save another quantity than the typed one.
   */
  override onListItemEditOk() {
    if (!this.editing.refused) super.onListItemEditOk()
  }

  protected override takeEditedLine(line: BillLine, edited: BillLine) {
    const priced = edited.mprice !== line.mprice
    const { amountTyped } = this.editing
    // A remark changes no money, so the bill keeps its discount.
    if (!priced && !amountTyped && moneyFields.every(field => numberOf(edited[field]) === numberOf(line[field]))) {
      line.remark = edited.remark
      return this.setDataChanged(true)
    }
    if (priced || edited.isgift) this.prices.forget([line])
    const raw = toRaw(line)
    if (this.isLinked && !this.sold.has(raw)) this.sold.set(raw, { ...raw })
    // While the editor was open, the details of a customer may have arrived and changed the bill's store.
    const { sid, sfullname, costprice, real_qty } = raw
    Object.assign(line, toRaw(edited), { sid, sfullname, costprice, real_qty }, edited.isgift && { mprice: 0 })
    // Calculates the tax of an amount that was typed before quantity and price.
    this.calculator.reCalcByCutOffTaxedMoney(line)
    if (this.isLinked && !amountTyped) payBack(line, this.sold.get(raw)!, this.calculator)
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

  /**
   * Prices that failed to load are asked for again, and the save ends there: nobody has seen the total that they make.
   * A dialog says so, as the next quick tap would post that total.
   * If only those of a new dealer keep failing, the operator may store the bill with the prices that it shows.
   */
  protected override async isReady(): Promise<boolean> {
    const { prices } = this
    if (!await super.isReady()) return false
    if (!prices.missing) return true
    const hadDiscount = hasDiscountShare(this.header)
    prices.reload()
    if (await super.isReady()) {
      const cleared = hadDiscount && !hasDiscountShare(this.header) ? '，整单优惠已清零' : ''
      void this.tell(`商品价格已更新${cleared}`, '请核对金额后再次提交')
      return false
    }
    if (prices.incomplete || !prices.missing) return false
    if (!await this.showConfirm('获取商品价格失败，是否按当前单价继续?', `商品单价未按新往来单位替换\n单据金额￥${GetMoney(this.header.billmoney)}`)) return false
    prices.keepPresent()
    return true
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

  protected override get allowsEmptyLines(): boolean { return super.allowsEmptyLines || this.isLinked }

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
