import { markRaw } from 'vue'
import { BillType } from '@/core/bills/BillType'
import { type GoodsSearchRow, wantedGoods } from '@/core/bills/GoodsSearchRow'
import { getSkuKey } from '@/core/bills/skuKey'
import { config } from '@/core/config'
import { DeviceInfo } from '@/core/device'
import { fixQty } from '@/core/formatter'
import { setKeepScreenOn } from '@/platform/screen'
import { tools } from '@/device/tools'
import { BasePage } from './BasePage'
import { ScanLookups } from './ScanLookups'
import { readScans } from './scans'

export interface ScannedProduct extends GoodsSearchRow {
  skuKey: string
  /** The quantity wanted: how often the product was scanned, unless the operator typed another number. */
  inputqty?: number
  /** The product is ticked. Only ticked ones are used. */
  _checked: boolean
}

/**
 * Collects products by their barcodes: read by the camera or a handheld terminal, or typed in.
 */
export class BaseScanGoods extends BasePage {
  /** The scanned products, the latest first. */
  datasource: ScannedProduct[] = []
  /** The same products by `skuKey`, in the order in which they were first scanned. */
  selectedGoodsIndexes = new Map<string, ScannedProduct>()
  /** The page is on display: the camera runs, and scanned codes come here. */
  isScanning = false
  /** A number is being typed: neither the camera nor a late answer may interrupt it. */
  isTyping = false
  /** How many dialogs and the like keep the camera from reading codes at the moment. */
  private pauses = 0
  /** The camera has a light. */
  hasFlash = false
  isFlashOpen = false
  private lookups = markRaw(new ScanLookups())
  private endScan?: () => void
  /** The product that has just been ticked by its quantity. */
  private tickedByQty?: ScannedProduct

  /** The device is a handheld terminal, which scans with its own key instead of the camera. */
  get isPDA(): boolean {
    return DeviceInfo.PDA
  }

  get isCameraReading(): boolean {
    return this.isScanning && !this.pauses && !this.isTyping
  }

  override onShow() {
    super.onShow()
    this.isScanning = true
    this.pauses = 0
    this.endScan = readScans(this, code => this.searchGoodsByBarcode(code))
    setKeepScreenOn(true)
  }

  override onHide() {
    super.onHide()
    this.isScanning = false
    this.endScan?.()
    tools.closeScan()
    setKeepScreenOn(false)
    this.lookups.end()
    this.lookups = markRaw(new ScanLookups())
  }

  /** The products that were scanned yesterday stay: hiding the page would end their search, or drop them. */
  override onNewDay() {}

  // Reading codes

  startScanBarcode() {
    this.pauses = Math.max(0, this.pauses - 1)
  }

  cancelScanBarcode() {
    this.pauses++
  }

  onFlashFound(there: boolean) {
    this.hasFlash = there
  }

  toggleFlash() {
    this.isFlashOpen = !this.isFlashOpen
  }

  async inputBarcode() {
    this.cancelScanBarcode()
    const code = await this.showPrompt('请输入条码')
    this.startScanBarcode()
    await this.searchGoodsByBarcode(code ?? '')
  }

  // Finding products

  /** The camera goes on reading meanwhile: on a slow line the next box is in view before the last one is found. */
  async searchGoodsByBarcode(code: string) {
    const barcodes = code.replace(/[\r\n]/g, '').trim()
    try {
      if (!barcodes) return
      const rows = await this.lookups.find<ScannedProduct>({ billtype: BillType.Sale, barcodes })
      if (rows.length) this.onSearchResult(rows)
      else await this.notFindGoodsByBarcode(barcodes)
    }
    catch (error) {
      this.showFailure(error)
    }
  }

  async notFindGoodsByBarcode(barcode: string) {
    this.cancelScanBarcode()
    const adds = await this.agrees({ title: '没找到商品是否添加', content: barcode, confirmText: '添加' })
    this.startScanBarcode()
    if (adds) this.openView('goodseditor', { barcode })
  }

  /** A product just created for an unknown barcode is looked up like any other. */
  override onPageResult(result: unknown, viewname: string) {
    super.onPageResult(result, viewname)
    const { data } = (result ?? {}) as { data?: { barcode?: string } }
    if (viewname === 'goodseditor' && data?.barcode) void this.searchGoodsByBarcode(data.barcode)
  }

  /** Adds one to the quantity of each product found, and opens the keyboard for the latest one. */
  onSearchResult(rows: ScannedProduct[]) {
    for (const row of [...rows].reverse()) {
      const listed = this.putOnTop(row, rows.length === 1)
      listed.inputqty = fixQty((listed.inputqty ?? 0) + 1)
    }
    if (!this.isTyping) this.typeQty(this.datasource[0]!)
  }

  /** A product already listed keeps its record with tick and quantity: a number may just be typed into it. */
  protected putOnTop(row: ScannedProduct, checked: boolean): ScannedProduct {
    const skuKey = getSkuKey(row)
    const listed = Object.assign(this.selectedGoodsIndexes.get(skuKey) ?? { skuKey, _checked: checked }, row)
    this.selectedGoodsIndexes.set(skuKey, listed)
    this.datasource = [listed, ...this.datasource.filter(other => other.skuKey !== skuKey)]
    return listed
  }

  /** A tap on a product first hands over the number that is being typed. It doesn't take away the tick which that has set. */
  onItemClick(row: ScannedProduct) {
    if (row !== this.tickedByQty) row._checked = !row._checked
  }

  /** Whoever sets a quantity wants the product: left unticked, it would be missing on the bill. */
  onInputQtyChange(row: ScannedProduct, qty: number) {
    row.inputqty = qty
    if (qty <= 0 || row._checked) return
    row._checked = true
    this.tickedByQty = row
    this.after(0, () => this.tickedByQty = undefined)
  }

  typeQty(row: ScannedProduct) {
    this.openKeyboard({ label: '数量', about: wantedGoods(row), precision: config.getErpCfg().QtyPrecision, takesSame: true }, row, 'inputqty', qty => this.onInputQtyChange(row, qty ?? 0))
  }

  /** The ticked products. If there are none, the operator is told to tick some. */
  protected getChecked(): ScannedProduct[] {
    const checked = [...this.selectedGoodsIndexes.values()].filter(({ _checked }) => _checked)
    if (!checked.length) this.showMessage('请选择商品')
    return checked
  }
}
