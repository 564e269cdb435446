import type { Row } from '@/base/BasePage'
import { wantedGoods } from '@/core/bills/GoodsSearchRow'
import type { GoodsChoice, ListedGoods } from './goodsChoice'
import { goodsConditions } from './goodsConditions'
import { GoodsTreeListPage } from './GoodsTreeListPage'

/** Goods of one store with what the books say, each to be counted. */
export class StockCheckGoodsSelector extends GoodsTreeListPage {
  override title = '商品盘点'
  override target = 'qx.erp.bll.bas.goods.searchgoodsskuforapp'
  /** The row whose goods are being counted, and the copy that takes the quantity. */
  popupSource?: ListedGoods
  popupTemp?: GoodsChoice

  /** Whose store and bill it is stays, whatever is filtered. */
  override getDefaultConditionParam(): Row {
    return { ...goodsConditions(), baseunit: true, getprice: false, noshownegtive: false, ...this._request_params }
  }

  // Counting one goods

  isCounted({ skuKey }: GoodsChoice): boolean {
    return this.selectedGoodsIndexes.has(skuKey)
  }

  onEditBeginClick(row: ListedGoods) {
    this.popupSource = row
    this.popupTemp = { ...row }
  }

  typeQty() {
    const goods = this.popupTemp!
    this.openKeyboard({ label: '数量', about: wantedGoods(goods), type: 'qty', dialog: true }, goods, 'inputqty')
  }

  /** None at all is a count like any other. */
  onEditEndClick() {
    this.takeTypedNumber()
    const { popupSource: row, popupTemp } = this
    if (!row || !popupTemp) return
    row.inputqty = popupTemp.inputqty
    this.selectedGoodsIndexes.set(row.skuKey, row)
    this.popupSource = this.popupTemp = undefined
  }

  onCancelClick(row: ListedGoods) {
    row.inputqty = 0
    this.selectedGoodsIndexes.delete(row.skuKey)
  }

  /** An open count waits for its "确定", with what was typed. */
  override onBackPress(): boolean {
    if (!this.popupTemp) return super.onBackPress()
    this.takeTypedNumber()
    return true
  }

  onOkClick() {
    const rows = [...this.selectedGoodsIndexes.values()].sort((a, b) => (a.skuid ?? 0) - (b.skuid ?? 0))
    this.finish(rows.map(row => ({ ...row, mqty: row.inputqty })))
  }
}
