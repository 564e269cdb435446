/** An entry of the grid. It may have other fields, which the grid keeps. */
export interface SortRow {
  isShow: number
  /** Place among the shown entries. The first one has 0. */
  SortNumber?: number
  icon?: string
}

export type PlacedRow<T extends SortRow> = T & { SortNumber: number }

/** A row as the `change` event reports it and as layouts are stored: with its index in the list and its corner in the grid. */
export type ReportedRow<T extends SortRow> = PlacedRow<T> & { index: number, x: number, y: number, animation: boolean }

export const perLine = 4

/** How close a dragged cell must come to a place to take it, in pixels. */
const reach = 20

/** The shown rows in the order of their places. */
export function shownRows<T extends SortRow>(rows: PlacedRow<T>[]): PlacedRow<T>[] {
  return rows.filter(row => row.isShow === 1).sort((a, b) => a.SortNumber - b.SortNumber)
}

function numberPlaces<T extends SortRow>(shown: PlacedRow<T>[]) {
  shown.forEach((row, place) => { row.SortNumber = place })
}

/** Copies of the rows, each shown one with a place of its own: a stored order may have gaps and repeated places. */
export function placeRows<T extends SortRow>(list: readonly T[]): PlacedRow<T>[] {
  const rows = list.map((row, index) => ({ ...row, SortNumber: row.SortNumber ?? index }))
  numberPlaces(shownRows(rows))
  return rows
}

/** Moves a shown row to a place, or to the end if there are fewer rows. True if the row's place has changed. */
export function moveRow<T extends SortRow>(rows: PlacedRow<T>[], row: PlacedRow<T>, place: number): boolean {
  const old = row.SortNumber
  const shown = shownRows(rows)
  shown.splice(old, 1)
  shown.splice(place, 0, row)
  numberPlaces(shown)
  return row.SortNumber !== old
}

export function hideRow<T extends SortRow>(rows: PlacedRow<T>[], row: PlacedRow<T>) {
  row.isShow = 0
  numberPlaces(shownRows(rows))
}

/** Shows a hidden row at the end. */
export function showRow<T extends SortRow>(rows: PlacedRow<T>[], row: PlacedRow<T>) {
  row.SortNumber = shownRows(rows).length
  row.isShow = 1
}

/** The place that a dragged cell is close to, if any. `x` and `y` are its top left corner. */
export function placeNear(x: number, y: number, width: number, height: number): number | undefined {
  const column = Math.round(x / width)
  const line = Math.round(y / height)
  const near = Math.abs(x - column * width) <= reach && Math.abs(y - line * height) <= reach
  return near && column >= 0 && column < perLine && line >= 0 ? line * perLine + column : undefined
}
