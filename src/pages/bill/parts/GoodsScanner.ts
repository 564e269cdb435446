import { markRaw } from 'vue'
import type { BasePage } from '@/base/BasePage'
import { ScanLookups } from '@/base/ScanLookups'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'

interface Bill extends BasePage {
  hold(work: Promise<unknown>): void
  onListInsert(rows: GoodsSearchRow[]): unknown
}

/** Adds the products of scanned codes to a bill. */
export class GoodsScanner {
  private readonly lookups = markRaw(new ScanLookups())

  constructor(private readonly bill: Bill) {}

  end() {
    this.lookups.end()
  }

  searchGoodsByBarcode(barcodes: string) {
    this.bill.hold(this.add(barcodes))
  }

  private async add(barcodes: string) {
    try {
      const rows = await this.lookups.find<GoodsSearchRow>({ barcodes })
      // A code may name a product in all its colours and sizes: the operator says which one it is.
      if (rows.length > 1) this.bill.openSelector('scangoods', { barcode: barcodes }, (chosen: GoodsSearchRow[]) => this.bill.onListInsert(chosen))
      else if (rows.length) this.bill.onListInsert(rows.map(row => ({ ...row, mqty: 1 })))
      // The sound of a failed scan is not heard in a loud place, so the missing product is told in words, too.
      else this.bill.showMessage(`没找到商品 ${barcodes}`)
    }
    catch (error) {
      this.bill.showFailure(error)
      throw error
    }
  }
}
