import type { Sku } from './sku'

/** How much of a goods there should be, in the unit of `unitrate` base units; in all stores together with `sid` -1. */
export interface StockLimit extends Required<Sku> {
  id: number
  sid: number
  unitrate: number
  upperlimit: number | ''
  lowerlimit: number | ''
}
