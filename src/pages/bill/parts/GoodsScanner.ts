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
    const { bill } = this
    const rows = await this.find(barcodes)
    if (rows.length > 1) {
      // A code may name a product in all its colours and sizes: the operator says which one it is.
      if (bill.onDisplay) bill.openSelector('scangoods', { barcode: barcodes }, (chosen: GoodsSearchRow[]) => bill.onListInsert(chosen))
      // Another page covers the bill, such as the selector for the code before.
      else bill.showMessage(`${barcodes} 有多种规格，请重新扫描`)
      // A save that waits for this code ends here: it would store the bill without the product.
      throw new Error('The product is still to be chosen')
    }
    if (rows.length) bill.onListInsert(rows.map(row => ({ ...row, mqty: 1 })))
    // The sound of a failed scan is not heard in a loud place, so the missing product is told in words, too.
    else bill.showMessage(`没找到商品 ${barcodes}`)
  }

  private async find(barcodes: string): Promise<GoodsSearchRow[]> {
    try {
      return await this.lookups.find<GoodsSearchRow>({ barcodes })
    }
    catch (error) {
      this.bill.showFailure(error)
      throw error
    }
  }
}
