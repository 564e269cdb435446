import { RecordPageBase } from '@/base/RecordPageBase'
import { config } from '@/core/config'
import type { Flag } from '@/core/records'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { barcodeFormats, copyPrices, type PricedGoods, type PriceField, type PriceRow, priceRows, pricesBelowZero, pricesBySku } from './prices'

const list = <T>(value: unknown) => (Array.isArray(value) ? value : []) as T[]

/** The prices and barcodes of a product, for each unit of each variant. The opener stores them. */
export class GoodsPriceMag extends RecordPageBase {
  override title = '商品价格管理'
  rows: PriceRow[] = []
  /** An edited price is copied to all rows with the same unit. */
  sameprice = false
  /** An edited price is converted for the other units, by their rates. */
  scaleprice = false
  /** The chosen one of `formats`. */
  bcformat = 0
  choosingFormat = false
  /** The row in the dialog. It is no copy: what is typed there shows in the list at once. */
  edited?: PriceRow
  editing = false

  protected override get input() {
    return this.rows
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.rows = priceRows(this.goods)
  }

  private get goods(): PricedGoods {
    const { attr1datas, attr2datas, goodsunit, skus } = this._request_params
    return { attr1datas: list(attr1datas), attr2datas: list(attr2datas), goodsunit: list(goodsunit), skus: list(skus) }
  }

  /** How barcodes can be composed, in the order of `barcodeFormats`. */
  get formats(): { fullname: string }[] {
    const { Deal1Name, Deal2Name } = config.getErpCfg()
    const values = `${Deal1Name || '属性1'}条码+${Deal2Name || '属性2'}条码`
    return [`单位条码+${values}`, `${values}+单位条码`, '手动录入'].map(fullname => ({ fullname }))
  }

  /** The prices that the company uses and the operator may see. */
  get prices(): { field: PriceField, name: string }[] {
    const cfg = config.getErpCfg()
    const kinds: [PriceField, string, Flag | undefined, Flag | undefined][] = [
      ['prebuyprice', '进价', cfg.EnablePresetPrice, cfg.ViewPresetPrice],
      ['presaleprice', '批发价', cfg.EnableTradePrice, cfg.ViewTradePrice],
      ['retailprice', '零售价', cfg.EnableRetailPrice, cfg.ViewRetailPrice],
      ['presaleprice1', '预售进价1', cfg.EnableDefaultPrice1, cfg.ViewDefaultPrice1],
      ['presaleprice2', '预售进价2', cfg.EnableDefaultPrice2, cfg.ViewDefaultPrice2],
    ]
    return kinds.filter(([, , enabled, seen]) => enabled && seen).map(([field, name]) => ({ field, name }))
  }

  titleOf({ deal1name, deal2name, ufullname }: PriceRow) {
    return deal1name + deal2name + ufullname
  }

  selectbcformat(format: { fullname: string }) {
    const index = this.formats.findIndex(({ fullname }) => fullname === format.fullname)
    this.bcformat = index
    for (const row of this.rows) row.barcode = barcodeFormats[index]!(row)
  }

  edit(row: PriceRow) {
    this.edited = row
    this.editing = true
  }

  openScan() {
    this.control<{ show(): void }>('scan')?.show()
  }

  /** The back key closes what was opened first. Here that is the dialog, but the camera on top of it has to go first. */
  override onBackPress(): boolean {
    return this.hideControl('scan') || super.onBackPress()
  }

  onScanned(barcode: string) {
    this.edited!.barcode = barcode
  }

  onEdited() {
    copyPrices(this.rows, this.edited!, this)
  }

  removeRow(row: PriceRow) {
    this.rows = this.rows.filter(other => other !== row)
  }

  save() {
    const wrong = pricesBelowZero(this.rows)
    if (wrong) return showToast(wrong)
    this.finish({ data: pricesBySku(this.rows, this.goods) })
  }
}
