import { markRaw } from 'vue'
import type { BasePage } from '@/base/BasePage'
import { ScanLookups } from '@/base/ScanLookups'
import { readScans } from '@/base/scans'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { tools } from '@/store/tools'

interface Bill extends BasePage {
  /** Goods can be added now. */
  readonly takesGoods: boolean
  hold(work: Promise<unknown>): void
  onListInsert(rows: GoodsSearchRow[]): unknown
}

/** Codes of a handheld scanner: each adds one of its goods to the bill. */
export class ScannedGoods {
  private readonly lookups = markRaw(new ScanLookups())
  private stopReading?: () => void

  constructor(private readonly bill: Bill) {}

  /** While the bill shows. */
  read() {
    this.stopReading = readScans(this.bill, code => this.searchGoodsByBarcode(code.trim()))
  }

  pause() {
    this.stopReading?.()
  }

  end() {
    this.lookups.end()
  }

  searchGoodsByBarcode(barcodes: string) {
    if (this.bill.takesGoods) this.bill.hold(this.add(barcodes))
    else tools.playMusic('scan_fail')
  }

  private async add(barcodes: string) {
    try {
      const rows = await this.lookups.find<GoodsSearchRow>({ barcodes })
      // A code may name a product in all its colours and sizes: the operator says which one it is.
      if (rows.length > 1) this.bill.openSelector('scangoods', { barcode: barcodes }, (chosen: GoodsSearchRow[]) => this.bill.onListInsert(chosen))
      else if (rows.length) this.bill.onListInsert(rows.map(row => ({ ...row, mqty: 1 })))
      // Where it is loud nobody hears that one is missing on the bill.
      else this.bill.showMessage(`没找到商品 ${barcodes}`)
    }
    catch (error) {
      this.bill.showFailure(error)
      throw error
    }
  }
}
