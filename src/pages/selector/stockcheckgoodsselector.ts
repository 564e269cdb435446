import type { Row } from '@/base/BasePage'
import { wantedGoods } from '@/core/bills/GoodsSearchRow'
import type { GoodsChoice, ListedGoods } from './goodsChoice'
import { goodsConditions } from './goodsConditions'
import { GoodsTreeListPage } from './GoodsTreeListPage'

/** Lists the products of one store with their recorded stock, for the operator to count. */
export class StockCheckGoodsSelector extends GoodsTreeListPage {
  override title = '商品盘点'
  override target = 'qx.erp.bll.bas.goods.searchgoodsskuforapp'
  /** A copy of the row being counted, which takes the quantity until "确定". */
  popupTemp?: GoodsChoice

  /** Includes the opener's store and bill, so that clearing the filter keeps them. */
  override getDefaultConditionParam(): Row {
    return { ...goodsConditions(), baseunit: true, getprice: false, noshownegtive: false, ...this._request_params }
  }

  // Counting a product

  isCounted({ skuKey }: GoodsChoice): boolean {
    return this.selectedGoodsIndexes.has(skuKey)
  }

  onEditBeginClick(row: ListedGoods) {
    this.popupTemp = { ...row }
  }

  typeQty() {
    const goods = this.popupTemp!
    this.openKeyboard({ label: '数量', about: wantedGoods(goods), type: 'qty', dialog: true }, goods, 'inputqty')
  }

  /** A count of 0 is kept like any other. */
  onEditEndClick() {
    this.takeTypedNumber()
    const { popupTemp } = this
    if (!popupTemp) return
    // A scan may have loaded the list again since the popup was opened.
    const row = this.datasource.find(({ skuKey }) => skuKey === popupTemp.skuKey) ?? popupTemp
    row.inputqty = popupTemp.inputqty
    this.selectedGoodsIndexes.set(row.skuKey, row)
    this.popupTemp = undefined
  }

  onCancelClick(row: ListedGoods) {
    row.inputqty = 0
    this.selectedGoodsIndexes.delete(row.skuKey)
  }

  /** The back key takes the typed number but leaves the popup open: a count ends only with "确定". */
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
