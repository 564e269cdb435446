import { BaseScanGoods } from '@/base/BaseScanGoods'

/** Collects scanned products for a bill. The bill may pass a first barcode that it has already read. */
export class ScanGoodsSelector extends BaseScanGoods {
  override onReady() {
    super.onReady()
    const { barcode } = this._request_params
    if (barcode) void this.searchGoodsByBarcode(String(barcode))
  }

  onOkClick() {
    this.takeTypedNumber()
    const goods = this.getChecked()
    // The bill prefers `mqty` to `inputqty`, and the service may have sent one with the product.
    for (const row of goods) row.mqty = row.inputqty
    if (goods.length) this.finish(goods)
  }

  /** Leaving drops the scanned products, so the operator is asked first. */
  override async onBackClick() {
    if (this.datasource.length && !await this.showConfirm('', '已选商品不会保留，确定退出吗?')) return
    super.onBackClick()
  }

  /** With the keyboard open, the back key only closes it, and the typed number is kept. */
  override onBackPress(): boolean {
    if (!this.takeTypedNumber() && !super.onBackPress()) void this.onBackClick()
    return true
  }
}
