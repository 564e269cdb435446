/** The slots that the view of a report can fill. */
export interface ReportSlots<T> {
  /** More buttons beside the period. */
  bar?(): unknown
  tabs?(): unknown
  /** Totals above the rows. */
  sum?(): unknown
  /** Stands above the rows and scrolls away with them. It shows without rows, too. */
  head?(): unknown
  row?(scope: { row: T, index: number }): unknown
  /** A button beside the totals. */
  action?(): unknown
  filters?(): unknown
  default?(): unknown
}
