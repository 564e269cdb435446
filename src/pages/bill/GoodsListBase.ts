import { type BillLine, goodsInUnit } from '@/core/bills/BillLine'
import { showToast } from '@/platform/feedback'
import { BillBase } from './BillBase'
import { StoreStock } from './parts/StoreStock'

const FOLDED = 2

/** A bill that lists goods: their lines are scanned or chosen, folded, and changed in the line editor. */
export abstract class GoodsListBase extends BillBase<BillLine> {
  isExpandList = true
  /** The copy of a line on which the line editor works; the editor is open while the index is not -1. */
  editItemCopy: BillLine = {}
  editItemIndex = -1

  protected readonly stock = new StoreStock(this)

  get goodscount() { return this.list.length }
  get displayList() { return this.isExpandList ? this.list : this.list.slice(0, FOLDED) }
  get isFoldable() { return this.list.length > FOLDED }

  toggleExpendList() {
    this.isExpandList = !this.isExpandList
  }

  async onListRemove(index: number) {
    if (await this.confirmRemoval(index, '确定删除该商品?', goodsInUnit)) this.onListChanged()
  }

  /** On a bill that can't be changed the goods would only seem to be sold, and one from an order has its own. */
  override get takesGoods() {
    return this.listEditable && !this.kind.fromOrder && !this.busy && this.record === 'there'
  }

  /** Adds goods by the camera. */
  onBarCodeScan() {
    this.openSelector('scangoods', {}, this.onListInsert)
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
  override onBackPress(event: { from: string }): boolean | void {
    if (event.from !== 'backbutton' || this.editItemIndex < 0) return super.onBackPress(event)
    this.onHideListItemEditPouop()
    return true
  }
}
