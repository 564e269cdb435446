import { BaseScanGoods, type ScannedProduct } from '@/base/BaseScanGoods'

/** Starts a bill with scanned goods. The list is empty each time the page shows. */
export class ScanTab extends BaseScanGoods {
  override onHide() {
    super.onHide()
    this.datasource = []
    this.selectedGoodsIndexes.clear()
  }

  /** Scans are not counted here, unlike in the base class: the operator types the quantities in the bill. */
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
