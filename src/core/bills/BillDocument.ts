import type { BillHeader } from './BillHeader'

/** A bill as it travels between client and server. */
export interface BillDocument<Line = object, Header = BillHeader> {
  billtype: number
  header: Header
  body0: { datasource: Line[] }
}
