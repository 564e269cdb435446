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

const FOLDED = 2

/** A bill that lists goods: their lines are scanned or chosen, folded, and changed in the line editor. */
export abstract class GoodsListBase extends BillBase<BillLine> {
  isExpandList = true
  /** The copy of a line on which the line editor works; the editor is open while the index is not -1. */
  editItemCopy: BillLine = {}
  editItemIndex = -1

  protected readonly stock = new StoreStock(this)
  private readonly scanner = new GoodsScanner(this)

  get goodscount() { return this.list.length }
  get displayList() { return this.isExpandList ? this.list : this.list.slice(0, FOLDED) }
  get isFoldable() { return this.list.length > FOLDED }

  // The bill's store, where it has one

  override getDefaultHeader(): BillHeader {
    const header = super.getDefaultHeader()
    const { store, defaultStore } = this.kind
    if (!store) return header
    const { defaultsid, defaultsfullname } = config.getErpCfg()
    const onlyStore = defaultStore && !this.storeVisible
    return { ...header, [store.id]: onlyStore && defaultsid || 0, [store.name]: onlyStore && defaultsfullname || '' }
  }

  /** The company has several. */
  get storeVisible() { return Boolean(config.getErpCfg().HasMultipleStock) }
  get storeEditable(): boolean { return this.headerEditable }

  getStoreid(): number {
    return this.kind.store && this.header[this.kind.store.id] || 0
  }

  getStoreName(): string {
    return this.kind.store && this.header[this.kind.store.name] || ''
  }

  /** Another store was chosen. What of the bill follows from that stands in the pages' own, in its order. */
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

  /** Adds goods by the camera. */
  onBarCodeScan() {
    this.openSelector('scangoods', {}, this.onListInsert)
  }

  /** Made from another bill, it may leave some of that one's goods alone, but not all. */
  protected get takesPart(): boolean { return Boolean(this.kind.fromOrder) }

  /** Goods from the scan tab come uncounted: posted like that, they would leave the shop for nothing. */
  override async postValidate(): Promise<boolean> {
    if (!await super.postValidate()) return false
    const { postText } = this.kind
    const uncounted = this.list.filter(({ mqty }) => !numberOf(mqty))
    const wrong = this.takesPart ? uncounted.length === this.list.length : uncounted.length > 0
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

  /** The back key closes the editor first: nobody wants to leave the bill from there. */
  override onBackPress(): boolean {
    if (this.editItemIndex < 0) return super.onBackPress()
    this.onHideListItemEditPouop()
    return true
  }
}
