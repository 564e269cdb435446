import type { GoodsKey } from '@/services/billService'
import type { BillLine } from './BillLine'

/** The line's unit: sources differ in where they name it. */
const unitOf = ({ uid, muid }: BillLine) => uid || muid

/** How a line's goods are named to the server. */
export const goodsKey = (line: BillLine): GoodsKey => ({
  gid: line.gid, uid: unitOf(line), skuid: line.skuid, deal1id: line.deal1id || 0, deal2id: line.deal2id || 0, deal3id: line.deal3id || 0,
})

/** The same for a stock check, which counts goods by their attributes, whatever else tells them apart. */
export const countedKey = (line: BillLine): GoodsKey => ({ ...goodsKey(line), skuid: undefined })

/** Under which a line finds its entry in a price list. */
export function priceListKey(line: BillLine): string {
  return [line.gid, unitOf(line), line.deal1id || 0, line.deal2id || 0, 0].join('_')
}

/** Under which a line finds its entry among the quantities of a store; the unit stands elsewhere here. */
export function storeQtyKey(line: BillLine): string {
  return [line.gid, line.deal1id || 0, line.deal2id || 0, unitOf(line) || 0].join('_')
}
