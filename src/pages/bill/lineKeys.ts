import type { BillLine } from '@/core/bills/BillLine'

/** The line's unit: sources differ in where they name it. */
export const unitOf = ({ uid, muid }: BillLine) => uid || muid

/** Under which a line finds its entry in a price list. */
export function priceListKey(line: BillLine): string {
  return [line.gid, unitOf(line), line.deal1id || 0, line.deal2id || 0, 0].join('_')
}

/** Under which a line finds its entry among the quantities of a store; the unit stands elsewhere here. */
export function storeQtyKey(line: BillLine): string {
  return [line.gid, line.deal1id || 0, line.deal2id || 0, unitOf(line) || 0].join('_')
}
