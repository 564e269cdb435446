import type { BillHeader } from '@/core/bills/BillHeader'
import { type BillLine, goodsInUnit, goodsNameAndTraits } from '@/core/bills/BillLine'
import { config } from '@/core/config'
import { numberOf } from '@/core/decimals'
import { showToast } from '@/platform/feedback'
import { BillBase } from './BillBase'
import { GoodsScanner } from './parts/GoodsScanner'
import { StoreStock } from './parts/StoreStock'
import { numbered } from './refusals'

export interface Store { sid?: number, fullname?: string }

const FOLDED_LINES = 2

/** A bill whose lines are goods. Products are scanned or chosen, and their lines are changed in the line editor. */
export abstract class GoodsListBase extends BillBase<BillLine> {
  isExpandList = true
  /** The copy of a line that the line editor changes. The editor is open unless the index of the line is -1. */
  editItemCopy: BillLine = {}
  editItemIndex = -1

  protected readonly stock = new StoreStock(this)
  private readonly scanner = new GoodsScanner(this)

  get goodscount() { return this.list.length }
  get displayList() { return this.isExpandList ? this.list : this.list.slice(0, FOLDED_LINES) }
  get isFoldable() { return this.list.length > FOLDED_LINES }

  // The bill's store, where it has one

  override getDefaultHeader(): BillHeader {
    const header = super.getDefaultHeader()
    const { store, defaultStore } = this.kind
    if (!store) return header
    const { defaultsid, defaultsfullname } = config.getErpCfg()
    const onlyStore = defaultStore && !this.storeVisible
    return { ...header, [store.id]: onlyStore && defaultsid || 0, [store.name]: onlyStore && defaultsfullname || '' }
  }

  /** The company has several stores. */
  get storeVisible() { return Boolean(config.getErpCfg().HasMultipleStock) }
  get inUsualStore() { return Boolean(this.getStoreid()) && this.getStoreid() === config.getErpCfg().defaultsid }
  get storeEditable(): boolean { return this.headerEditable }

  getStoreid(): number {
    return this.kind.store && this.header[this.kind.store.id] || 0
  }

  getStoreName(): string {
    return this.kind.store && this.header[this.kind.store.name] || ''
  }

  /** Takes another store. Subclasses override this with all that follows from the change. */
  onSidChanged(_store: Store): unknown { return undefined }

  // Lines

  toggleExpendList() {
    this.isExpandList = !this.isExpandList
  }

  async onListRemove(index: number) {
    if (await this.confirmRemoval(index, '确定删除该商品?', goodsInUnit)) this.onListChanged()
  }

  /**
   * Goods can be added now. On a bill that can't be changed they would only seem to be sold, and a bill made from
   * an order has the goods of that order.
   */
  get takesGoods() {
    return this.listEditable && !this.kind.fromOrder && !this.busy && this.record === 'there'
  }

  override onScanned(code: string) {
    if (this.takesGoods) this.scanner.searchGoodsByBarcode(code.trim())
    else super.onScanned(code)
  }

  override onUnload() {
    super.onUnload()
    this.scanner.end()
  }

  /** Opens the page that scans products with the camera. */
  onBarCodeScan() {
    this.openSelector('scangoods', {}, this.onListInsert)
  }

  /** The lines come from another bill. Some of them may stay at quantity 0, but not all. */
  protected get allowsEmptyLines(): boolean { return Boolean(this.kind.fromOrder) }

  /**
   * Asks before lines of quantity 0 are posted. Products from the scan tab come without a quantity: posted like that,
   * they would leave the shop for nothing.
   */
  override async postValidate(): Promise<boolean> {
    if (!await super.postValidate()) return false
    const { postText } = this.kind
    const uncounted = this.list.filter(({ mqty }) => !numberOf(mqty))
    const wrong = this.allowsEmptyLines ? uncounted.length === this.list.length : uncounted.length > 0
    return !wrong || this.showConfirm(`以下商品数量为0，确定${postText}吗?`, numbered(uncounted.map(goodsNameAndTraits)))
  }

  // The line editor

  onListItemEdit(index: number) {
    this.editItemCopy = { ...this.list[index]!, _isChanged: false }
    this.editItemIndex = index
  }

  onListItemEditOk() {
    showToast('保存成功')
    const line = this.list[this.editItemIndex]
    if (line && this.editItemCopy._isChanged) this.takeEditedLine(line, this.editItemCopy)
    this.onHideListItemEditPouop()
  }

  protected takeEditedLine(line: BillLine, edited: BillLine) {
    Object.assign(line, edited)
    this.onListChanged()
  }

  onHideListItemEditPouop() {
    this.editItemIndex = -1
    this.editItemCopy = {}
  }

  /** The back key closes an open line editor instead of leaving the bill. */
  override onBackPress(): boolean {
    if (this.editItemIndex < 0) return super.onBackPress()
    this.onHideListItemEditPouop()
    return true
  }
}
