import type { Sku } from './sku'

/**
 * The most and the least of a product that a store should have, counted in a unit of `unitrate` base units. A `sid` of -1
 * stands for all stores together.
 */
export interface StockLimit extends Required<Sku> {
  id: number
  sid: number
  unitrate: number
  upperlimit: number | ''
  lowerlimit: number | ''
}
