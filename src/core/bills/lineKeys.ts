import type { GoodsKey } from '@/services/billService'
import type { BillLine } from './BillLine'

/** The line's unit: sources differ in the field that holds it. */
const unitOf = ({ uid, muid }: BillLine) => uid || muid

/** The ids by which the server knows a line's product. */
export const goodsKey = (line: BillLine): GoodsKey => ({
  gid: line.gid, uid: unitOf(line), skuid: line.skuid, deal1id: line.deal1id || 0, deal2id: line.deal2id || 0, deal3id: line.deal3id || 0,
})

/** The ids of a product in a stock check, which knows it by its attributes alone. */
export const countedKey = (line: BillLine): GoodsKey => ({ ...goodsKey(line), skuid: undefined })

/** The key of a line's entry in a price list. */
export function priceListKey(line: BillLine): string {
  return [line.gid, unitOf(line), line.deal1id || 0, line.deal2id || 0, 0].join('_')
}

/** The key of a line's entry among the quantities of a store. Unlike in a price list, the unit comes last. */
export function storeQtyKey(line: BillLine): string {
  return [line.gid, line.deal1id || 0, line.deal2id || 0, unitOf(line) || 0].join('_')
}
