import { type GoodsDetails, goodsInUnit } from './BillLine'

/** A product as the searches, the selectors and the barcode lookup give it. */
export interface GoodsSearchRow extends GoodsDetails {
  code?: string
  gcode?: string
  fullname?: string
  gfullname?: string
  batchno?: number
  uid?: number
  uname?: string
  ufullname?: string
  /** Base units in one unit of the row. */
  unitrate?: number
  price?: number
  /** Both fields hold stock. */
  qty?: number
  realqty?: number
  /** The quantity wanted; `inputqty` is the one typed in a selector. */
  mqty?: number
  inputqty?: number
}

/**
 * The full name with the unit, for dialogs in which a quantity is typed. `record` may stand for one unit or variant
 * and have no name: then the second parameter is its product.
 */
export function wantedGoods(record: GoodsSearchRow, { fullname, spec }: GoodsSearchRow = record): string {
  return goodsInUnit({ ...record, gfullname: fullname, spec, mufullname: record.uname ?? record.ufullname })
}
