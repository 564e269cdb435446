import { BaseScanGoods } from '@/base/BaseScanGoods'

/** Fills a bill with scanned goods. */
export class ScanGoodsSelector extends BaseScanGoods {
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
