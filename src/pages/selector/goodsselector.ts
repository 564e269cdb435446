import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { BillType } from '@/core/bills/BillType'
import { wantedGoods } from '@/core/bills/GoodsSearchRow'
import { config } from '@/core/config'
import { fixMoney } from '@/core/formatter'
import { type GoodsChoice, type GoodsOffer, type OfferedGoods, offerGoods } from './goodsChoice'
import { goodsConditions } from './goodsConditions'
import { GoodsTreeListPage } from './GoodsTreeListPage'

/** Chooses products for a bill, by unit and variant, with their quantities. */
export class GoodsSelector extends GoodsTreeListPage<OfferedGoods> {
  override target = 'qx.erp.bll.bas.goods.searchgoodswithfullinfo'
  /** The latest row that the service sent for each product, by `gid`. */
  gidGoodsIndexes = new Map<unknown, OfferedGoods>()
  /** The popup in which variants are chosen, and the product whose variants it lists. */
  popupShow = false
  popupGoodsData?: OfferedGoods
  popupDeal1sCurrentIndex = 0

  override getDefaultConditionParam(): Row {
    return goodsConditions()
  }

  override initConfigParam() {
    super.initConfigParam()
    this.title = this.showPrice ? '商品选择' : '商品调拨'
  }

  /** A transfer between the company's own stores has no prices. */
  get showPrice(): boolean {
    return Number(this.conditionparam.billtype) !== BillType.Transfer
  }

  override dataHandler(reply: ListReply<OfferedGoods>, sent: ListQuery) {
    for (const goods of super.dataHandler(reply, sent).datasource ?? []) {
      offerGoods(goods).units?.forEach(unit => this.restoreChoice(unit))
      this.gidGoodsIndexes.set(goods.gid, goods)
    }
    return reply
  }

  override onQueryResult() {
    this.handleQuickGoodsOnLoad()
  }

  /** A product just created from here is meant for the bill: one of it is chosen, or its variants are opened. */
  handleQuickGoodsOnLoad() {
    const goods = this.datasource.find(({ gid }) => String(gid) === String(this.quickAddGoodsId))
    if (!goods) return
    this.quickAddGoodsId = -1
    const usual = goods.unitlist?.find(({ usetype }) => usetype)
    const offer = goods.units ? goods.units.find(({ uid }) => uid === usual?.uid) : goods
    if (offer?.usePopupSkus) this.popupSkus(goods, offer)
    else if (offer) this.onInputQtyChange(offer, 1)
  }

  // Chosen quantities

  get selectedGoodsArray(): GoodsChoice[] {
    return [...this.selectedGoodsIndexes.values()]
  }

  get selectedSkuCount(): number {
    return countOf(this.selectedGoodsArray)
  }

  get selectedSkuMoney(): number {
    return moneyOf(this.selectedGoodsArray)
  }

  onInputQtyChange(record: GoodsChoice, qty: number) {
    record.inputqty = qty
    if (qty > 0) this.selectedGoodsIndexes.set(record.skuKey, record)
    else this.selectedGoodsIndexes.delete(record.skuKey)
  }

  onBatchInputQtyChange(records: GoodsChoice[], qty: number) {
    records.forEach(record => this.onInputQtyChange(record, qty))
  }

  /** Opens the keyboard for the quantity of one product, unit or variant. */
  typeQty(record: GoodsChoice, dialog = false) {
    this.openKeyboard(this.keyboardOptions(wantedGoods(record, this.gidGoodsIndexes.get(record.gid)), dialog), record, 'inputqty', value => this.onInputQtyChange(record, value ?? 0))
  }

  /** Opens the keyboard for one quantity that all listed variants get. It starts empty, and sets them to 0 if it stays empty. */
  typeBatchQty() {
    const records = this.popupSkuList
    const { fullname, deal1s } = this.popupGoodsData ?? {}
    const about = [fullname, deal1s?.[this.popupDeal1sCurrentIndex]?.dealname, '批量设置'].filter(Boolean).join(' ')
    this.openKeyboard(this.keyboardOptions(about, true), {}, 'inputqty', value => this.onBatchInputQtyChange(records, value ?? 0))
  }

  private keyboardOptions(about: string, dialog: boolean) {
    return { label: '数量', about, dialog, precision: config.getErpCfg().QtyPrecision }
  }

  // The popup of variants

  /** Lists the variants of a product, or of one of its units. */
  popupSkus(goods: OfferedGoods, offer: GoodsOffer = goods) {
    this.popupGoodsData = { ...goods, skus: offer.skus, deal1s: offer.deal1s, unitname: offer.unitname ?? offer.uname }
    this.popupDeal1sCurrentIndex = 0
    this.popupShow = true
  }

  /** Closes an open popup, and keeps its quantities: left open, it would change rows that the new list replaces. */
  protected override searchCode(code: string) {
    this.popupSkusOk()
    super.searchCode(code)
  }

  showDeal1(index: number) {
    this.takeTypedNumber()
    this.popupDeal1sCurrentIndex = index
  }

  popupSkusOk() {
    this.takeTypedNumber()
    this.popupShow = false
  }

  get popupSkuList(): GoodsChoice[] {
    const { skus = [], deal1s = [] } = this.popupGoodsData ?? {}
    const deal = deal1s[this.popupDeal1sCurrentIndex]
    return deal ? skus.filter(({ deal1id }) => (deal1id ?? 0) === deal.dealid) : skus
  }

  get popupSkuBatchInputQty(): number {
    return Math.min(...this.popupSkuList.map(({ inputqty }) => inputqty))
  }

  get popupSkuTotalMoney(): number {
    return moneyOf(this.popupSkuList)
  }

  protected override holdsBackKey(): boolean {
    const open = this.popupShow
    if (open) this.popupSkusOk()
    return open
  }

  onOkClick() {
    this.takeTypedNumber()
    this.finish(this.selectedGoodsArray.map((record) => {
      const { skus: _, ...goods } = { ...this.gidGoodsIndexes.get(record.gid), ...record, mqty: record.inputqty } as OfferedGoods
      return goods
    }))
  }
}

function countOf(records: GoodsChoice[]): number {
  return records.reduce((sum, { inputqty }) => sum + inputqty, 0)
}

/** Rounded line by line, as the bill will do it. */
function moneyOf(records: GoodsChoice[]): number {
  return records.reduce((sum, { inputqty, price }) => fixMoney(sum + fixMoney(inputqty * (price ?? 0))), 0)
}
