import type { BillLine } from '@/core/bills/BillLine'
import { fixQty } from '@/core/formatter'

/**
 * Converts a line to the base unit, in which a product is counted whatever unit was scanned. If the rate between the
 * units isn't known, the line keeps its unit.
 */
export function toBaseUnit(line: BillLine): BillLine {
  const { unitlist, muid, qtyrate, mqty, real_qty } = line
  const base = unitlist?.find(({ unittype }) => unittype === 1)
  if (!base || base.uid === muid || !qtyrate) return line
  const inBase = (qty = 0) => fixQty(qty * qtyrate)
  return {
    ...line, uid: base.uid, muid: base.uid, mufullname: base.unitname, qtyrate: 1,
    mqty: inBase(mqty), real_qty: real_qty == null ? undefined : inBase(real_qty),
  }
}
