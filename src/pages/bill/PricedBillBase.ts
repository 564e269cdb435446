import { markRaw, toRaw } from 'vue'
import type { BillHeader } from '@/core/bills/BillHeader'
import type { StoreField } from '@/core/bills/billKinds'
import type { BillLine } from '@/core/bills/BillLine'
import type { DealerInfo } from '@/core/bills/DealerInfo'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { fixMoney } from '@/core/formatter'
import { hideLoading, showLoading } from '@/platform/feedback'
import { listen } from '@/platform/speech'
import { ApiResult } from '@/services/ApiResult'
import { billService, type GoodsPrice, type StoreQty } from '@/services/billService'
import { tools } from '@/store/tools'
import { BillBase } from './BillBase'
import { hasDiscountShare, spreadDiscount } from './billDiscount'
import { BillGoodsHelper } from './BillGoodsHelper'
import { BillMoneyCalculator } from './BillMoneyCalculator'
import { FillBillWithVoice } from './FillBillWithVoice'
import { newGoodsHeader } from './goodsHeader'
import { noDiscountShare } from './lineEdits'
import { priceListKey, storeQtyKey, unitOf } from './lineKeys'

const balanceFields = { oldarap: 'total', oldprearap: 'pretotal', creditlimit: 'creditlimit' } as const

interface Store { sid?: number, fullname?: string }

const goodsKey = (line: BillLine) => ({
  gid: line.gid, uid: unitOf(line), skuid: line.skuid, deal1id: line.deal1id || 0, deal2id: line.deal2id || 0, deal3id: line.deal3id || 0,
})

/**
 * A bill of goods whose dealer and store decide over prices, costs and the balance. An answer counts
 * only for the dealer and the store it was asked for, and the bill waits for it before it is sent.
 */
export abstract class PricedBillBase extends BillBase<BillLine> {
  /** Lines carry what the goods cost the company. */
  protected withCost = false
  /** Runs while the operator is listened to. */
  hearing?: AbortController
  private pricesAsked = 0
  private pricesUnderWay = 0
  /** Lines whose prices did not come, and whether they are to replace others. */
  private unpriced: { lines: BillLine[], renewing: boolean }[] = []
  private storeChoices = 0

  protected get calculator() {
    return new BillMoneyCalculator(this)
  }

  private get storeField(): StoreField {
    return this.kind.store!
  }

  override getDefaultHeader(): BillHeader {
    const header = { ...super.getDefaultHeader(), ...newGoodsHeader(this.billtype) }
    const { defaultsid, defaultsfullname } = this.getConfig()
    const onlyStore = this.kind.defaultStore && !this.hasMultipleStock
    header[this.storeField.id] = onlyStore && defaultsid || 0
    header[this.storeField.name] = onlyStore && defaultsfullname || ''
    return header
  }

  /** Sums the lines into the header. */
  override onListChanged() {
    // Read past the proxies: hundreds of lines are summed after each key.
    this.calculator.calcGoodsMoney(toRaw(this.list), this.header)
    super.onListChanged()
  }

  protected clearBillDiscount() {
    if (this.header.cutofftaxedmoney) this.showMessage('商品有变动，整单优惠已清零')
    const discounted = toRaw(this.list).some(hasDiscountShare)
    this.header.cutofftaxedmoney = discounted ? spreadDiscount(this.list, 0, this.calculator) : 0
  }

  // Store

  getStoreid(): number {
    return this.header[this.storeField.id] || 0
  }

  getStoreName(): string {
    return this.header[this.storeField.name] ?? ''
  }

  onSidChanged({ sid = 0, fullname = '' }: Store) {
    this.storeChoices++
    const changed = sid !== this.getStoreid()
    this.header[this.storeField.id] = sid
    this.header[this.storeField.name] = fullname
    if (!changed) return
    this.setDataChanged(true)
    for (const line of this.list) Object.assign(line, { sid, sfullname: sid ? fullname : '' })
    this.loadStoreFigures(sid)
  }

  /** What the store has of the goods, and at which cost. Without an answer the costs stay as they were. */
  private loadStoreFigures(sid: number) {
    const { billtype } = this
    const lines = [...this.list]
    for (const line of lines) line.real_qty = undefined
    if (!sid || !lines.length) return
    const answer = this.latest('store', billService.getGoodsStoreDealQty({ sid, billtype, ginfos: lines.map(goodsKey) }))
    this.hold(answer.then(({ data }) => {
      if (!data || this.getStoreid() !== sid) return
      for (const line of lines) {
        const entry = data[storeQtyKey(line)]
        line.real_qty = entry?.real_qty
        this.hanldeCostPrice(line, entry)
      }
    }, () => {}))
  }

  /** Takes the cost price that came with other figures of the line; without them the amount alone follows. */
  protected hanldeCostPrice(line: BillLine, entry?: GoodsPrice | StoreQty) {
    if (!this.withCost) return
    if (entry) line.costprice = entry.costprice ?? 0
    line.costmoney = fixMoney((line.costprice ?? 0) * (line.mqty ?? 0))
  }

  // Dealer

  /** A store that was chosen while the dealer's details were on their way is the later choice. */
  protected override fetchDealer(did: number, take: (this: this, dealer: DealerInfo) => void) {
    const before = this.storeChoices
    return super.fetchDealer(did, dealer => take.call(this, this.storeChoices === before ? dealer : { ...dealer, sid: undefined }))
  }

  override onDidChanged(dealer: DealerInfo) {
    const changed = (dealer.did ?? 0) !== this.header.did
    super.onDidChanged(dealer)
    if (!changed) return
    this.loadArrears(balanceFields)
    if (!dealer.did) return
    if (dealer.sid && dealer.sid !== this.getStoreid()) this.onSidChanged({ sid: dealer.sid, fullname: dealer.sfullname })
    // After the selector has left the screen. The bill waits for the answer.
    const moment = new Promise(done => setTimeout(done, 100))
    this.hold(this.latest('new prices', moment).then(() => this.offerNewPrices()))
  }

  private async offerNewPrices() {
    if (!this.list.length || !await this.showConfirm('', '往来单位已改变,是否替换商品当前单价?')) return
    this.onHideListItemEditPouop()
    this.loadPrices([...this.list], true)
  }

  // Goods and prices

  override onListInsert(rows: GoodsSearchRow[] = []) {
    const lines = BillGoodsHelper.mapGoodsSearch(rows)
    if (!lines.length) return
    // They stand on the bill before their prices are there, and count from the start.
    for (const line of lines) {
      this.setTerms(line)
      this.calculator.reCalcByMqty(line)
    }
    this.list.push(...lines)
    this.onListChanged()
    this.loadPrices(this.list.slice(-lines.length))
  }

  /** Listens for goods, with their quantity and unit. A second tap ends it. */
  async onSpeak() {
    if (this.hearing) return this.hearing.abort()
    this.hearing = markRaw(new AbortController())
    const text = await listen({ punctuation: true, signal: this.hearing.signal })
    this.hearing = undefined
    if (text && this.takesGoods) this.hold(this.addSpoken(text))
  }

  private async addSpoken(text: string) {
    showLoading('查询商品...')
    try {
      this.onListInsert(await this.latest('spoken', FillBillWithVoice.FillListWithVoice(text)))
      tools.playMusic('bill_speak_success')
    }
    catch (error) {
      tools.playMusic('bill_speak_unknow')
      this.showFailure(error)
      throw error
    }
    finally {
      hideLoading()
    }
  }

  override onHide() {
    super.onHide()
    this.hearing?.abort()
  }

  /** New prices for lines that have some are no matter of the next customer: the operator is asked anew. */
  private loadPrices(lines: BillLine[], renewing = false) {
    const { billtype, list, header: { did } } = this
    const sid = this.getStoreid()
    const call = billService.getGoodsPriceList({ did, sid, billtype, goods: lines.map(goodsKey) })
    this.pricesUnderWay++
    this.hold(this.latest(`prices ${++this.pricesAsked}`, call)
      .then(({ data }) => {
        if (this.list !== list) return
        if (this.header.did !== did && renewing) return
        if (this.header.did !== did || this.getStoreid() !== sid) return this.loadPrices(lines, renewing)
        if (!data) throw new ApiResult('error')
        if (lines.some(hasDiscountShare)) this.clearBillDiscount()
        this.setGoodsPrice(lines, data.pricelist ?? {})
        this.onListChanged()
      })
      .catch((error: unknown) => {
        this.unpriced.push({ lines, renewing })
        this.showFailure(error, '获取商品价格失败，请核对单价')
        throw error
      })
      .finally(() => this.pricesUnderWay--))
  }

  /** Prices did not come, for lines that are still there. */
  get pricesMissing(): boolean {
    return this.unpriced.some(({ lines }) => lines.some(line => this.list.includes(line)))
  }

  reloadPrices() {
    const { list } = this
    for (const { lines, renewing } of this.unpriced.splice(0)) {
      const left = lines.filter(line => list.includes(line))
      if (left.length) this.loadPrices(left, renewing)
    }
  }

  /** A price that the operator types needs no other. */
  protected keepPrice(line: BillLine) {
    for (const entry of this.unpriced) entry.lines = entry.lines.filter(other => other !== line)
  }

  /** Tax and discount as the company has set them. */
  private setTerms(line: BillLine) {
    const { taxenable, tax, discountenable } = BillGoodsHelper.getTaxAndDiscountInfo(this.billtype)
    if (!this.kind.fromOrder) line.discount = (this.kind.taxGroup === 'buy' ? line.buydiscount : line.salediscount) || 100
    if (line.isgift || !discountenable) line.discount = 100
    line.tax = taxenable ? tax : 0
  }

  private setGoodsPrice(lines: BillLine[], pricelist: Record<string, GoodsPrice | undefined>) {
    const { calculator } = this
    for (const line of lines) {
      const entry = pricelist[priceListKey(line)] ?? {}
      if (!this.kind.fromOrder) {
        line.mprice = entry.price || (this.kind.taxGroup === 'buy' && entry.prebuyprice) || 0
        line.srcprice = line.mprice
        this.hanldeCostPrice(line, entry)
      }
      if (line.isgift) line.mprice = 0
      this.setTerms(line)
      Object.assign(line, noDiscountShare)
      calculator.reCalcByMqty(line)
    }
  }

  /** The editor works on a copy, which would put the old figures back. */
  override onListItemEdit(index: number) {
    if (this.pricesUnderWay) return this.showMessage('正在获取商品价格，请稍候')
    super.onListItemEdit(index)
  }
}
