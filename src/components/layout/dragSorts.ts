/** An entry of the grid. Fields that the grid doesn't know travel along. */
export interface SortRow {
  isShow: number
  /** Place among the shown entries, from 0. */
  SortNumber?: number
  icon?: string
}

export type PlacedRow<T extends SortRow> = T & { SortNumber: number }

/** What a page gets, and a stored layout keeps: a row with its position in the list and its corner in the grid. */
export type ReportedRow<T extends SortRow> = PlacedRow<T> & { index: number, x: number, y: number, animation: boolean }

export const perLine = 4

/** How near, in pixels, a dragged cell must come to a place to take it. */
const reach = 20

/** The shown rows in the order of their places. */
export function shownRows<T extends SortRow>(rows: PlacedRow<T>[]): PlacedRow<T>[] {
  return rows.filter(row => row.isShow === 1).sort((a, b) => a.SortNumber - b.SortNumber)
}

function number<T extends SortRow>(shown: PlacedRow<T>[]) {
  shown.forEach((row, place) => { row.SortNumber = place })
}

/** Copies of the rows. A stored order with gaps or doubles is closed up: every place holds one cell. */
export function placeRows<T extends SortRow>(list: readonly T[]): PlacedRow<T>[] {
  const rows = list.map((row, index) => ({ ...row, SortNumber: row.SortNumber ?? index }))
  number(shownRows(rows))
  return rows
}

/** Gives a shown row the place, or the last one when that lies behind it; tells whether anything moved. */
export function moveRow<T extends SortRow>(rows: PlacedRow<T>[], row: PlacedRow<T>, place: number): boolean {
  const old = row.SortNumber
  const shown = shownRows(rows)
  shown.splice(old, 1)
  shown.splice(place, 0, row)
  number(shown)
  return row.SortNumber !== old
}

export function hideRow<T extends SortRow>(rows: PlacedRow<T>[], row: PlacedRow<T>) {
  row.isShow = 0
  number(shownRows(rows))
}

/** Shows a hidden row behind all others. */
export function showRow<T extends SortRow>(rows: PlacedRow<T>[], row: PlacedRow<T>) {
  row.SortNumber = shownRows(rows).length
  row.isShow = 1
}

/** The place whose cell lies near this point, both measured at the cell's top left corner. */
export function placeNear(x: number, y: number, width: number, height: number): number | undefined {
  const column = Math.round(x / width)
  const line = Math.round(y / height)
  const near = Math.abs(x - column * width) <= reach && Math.abs(y - line * height) <= reach
  return near && column >= 0 && column < perLine && line >= 0 ? line * perLine + column : undefined
}
