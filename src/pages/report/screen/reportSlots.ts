/** What the view of a report fills. */
export interface ReportSlots<T> {
  /** More buttons beside the period. */
  bar?(): unknown
  tabs?(): unknown
  /** Totals above the rows. */
  sum?(): unknown
  /** What heads the rows and scrolls away with them, there or not. */
  head?(): unknown
  row?(scope: { row: T, index: number }): unknown
  /** A button beside the totals. */
  action?(): unknown
  filters?(): unknown
  default?(): unknown
}
