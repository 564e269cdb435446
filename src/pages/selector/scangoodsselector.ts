import { BaseScanGoods } from '@/base/BaseScanGoods'

/** Fills a bill with scanned goods. It may open with a first barcode, which the bill has already read. */
export class ScanGoodsSelector extends BaseScanGoods {
  override onReady() {
    super.onReady()
    const { barcode } = this._request_params
    if (barcode) void this.searchGoodsByBarcode(String(barcode))
  }

  onOkClick() {
    this.takeTypedNumber()
    const goods = this.getChecked()
    // The bill would prefer a quantity that came with the goods.
    for (const row of goods) row.mqty = row.inputqty
    if (goods.length) this.finish(goods)
  }

  /** What was scanned goes only with the operator's consent. */
  override async onBackClick() {
    if (this.datasource.length && !await this.showConfirm('', '已选商品不会保留，确定退出吗?')) return
    super.onBackClick()
  }

  /** A number that was typed is kept, and only the keyboard goes. */
  override onBackPress(): boolean {
    if (!this.takeTypedNumber() && !super.onBackPress()) void this.onBackClick()
    return true
  }
}
