import { type GoodsDetails, goodsInUnit } from './BillLine'

/** Goods as the searches, the selectors and the barcode lookup give them. */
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
  /** Both are stock. */
  qty?: number
  realqty?: number
  /** The quantity wanted; `inputqty` is the one typed in a selector. */
  mqty?: number
  inputqty?: number
}

/** Whose quantity is typed. The record of one unit or variant may leave the name to its goods. */
export function wantedGoods(record: GoodsSearchRow, { fullname, spec }: GoodsSearchRow = record): string {
  return goodsInUnit({ ...record, gfullname: fullname, spec, mufullname: record.uname ?? record.ufullname })
}
