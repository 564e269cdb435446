import { BaseScanGoods, type ScannedProduct } from '@/base/BaseScanGoods'

/** Starts a bill with scanned goods. Every showing begins with an empty list. */
export class ScanTab extends BaseScanGoods {
  override onHide() {
    super.onHide()
    this.datasource = []
    this.selectedGoodsIndexes.clear()
  }

  /** Nothing is counted here: the bill asks for the quantities. */
  override onSearchResult(rows: ScannedProduct[]) {
    for (const row of rows) this.putOnTop(row, rows.length === 1)
  }

  onRemove({ skuKey }: ScannedProduct) {
    this.datasource = this.datasource.filter(listed => listed.skuKey !== skuKey)
    this.selectedGoodsIndexes.delete(skuKey)
  }

  onOkClick(view: 'stockcheck' | 'saleorderdraft' | 'stockallocationbill') {
    const list = this.getChecked()
    if (list.length) this.openView(view, { list })
  }
}
