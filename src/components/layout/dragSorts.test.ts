/*
 * Checks the order of the grid's entries and the place a dragged cell takes. Rows are written as
 * letters and pass through `placeRows`, which numbers the shown ones from 0. The functions then
 * change these rows in place, and `order` reads the result back and fails if the places have a gap
 * or a repeat.
 */
import { describe, expect, it } from 'vitest'
import { hideRow, moveRow, placeNear, placeRows, showRow, shownRows } from './dragSorts'

type Named = { name: string, isShow: number, SortNumber?: number }

/** One row for each letter: capitals are shown rows, small letters hidden ones. */
const rowsOf = (names: string) => placeRows<Named>([...names].map(name => ({ name, isShow: name < 'a' ? 1 : 0 })))
/** The names of the shown rows by their places, which must have no gaps. */
const order = (rows: ReturnType<typeof rowsOf>) => {
  const shown = shownRows(rows)
  expect(shown.map(row => row.SortNumber)).toEqual(shown.map((_, place) => place))
  return shown.map(row => row.name).join('')
}

describe('dragSorts', () => {
  it.each([
    ['forwards', 'ABCDe', 0, 2, 'BCAD'],
    ['backwards', 'ABCDe', 3, 1, 'ADBC'],
    ['to the end if the place is behind the last shown row', 'ABCde', 0, 3, 'BCA'],
    ['nowhere if it is the last one already', 'ABCde', 2, 4, 'ABC'],
  ])('moves a row %s', (_, names, from, to, expected) => {
    const rows = rowsOf(names)
    // Among the expected orders, "ABC" is the one where nothing moved, so `moveRow` must return
    // false just there. Place 4 lies behind the end, and C lands on its old place 2 again.
    expect(moveRow(rows, rows[from]!, to)).toBe(expected !== 'ABC')
    expect(order(rows)).toBe(expected)
  })

  it('hides a row without leaving a gap, and shows it again at the end', () => {
    const rows = rowsOf('ABCDe')
    hideRow(rows, rows[1]!)
    expect(order(rows)).toBe('ACD')
    // Hiding B closed the ranks to places 0 to 2, so "e" gets place 3 and B, shown after it, place
    // 4.
    showRow(rows, rows[4]!)
    showRow(rows, rows[1]!)
    expect(order(rows)).toBe('ACDeB')
  })

  it('mends a stored order with gaps and repeated places, and leaves the stored rows as they were', () => {
    const stored = [{ name: 'B', isShow: 1, SortNumber: 7 }, { name: 'A', isShow: 1, SortNumber: 2 }, { name: 'C', isShow: 1, SortNumber: 7 }]
    // B and C share place 7. The sort is stable, so they keep their order in the list and become
    // places 1 and 2.
    expect(order(placeRows(stored))).toBe('ABC')
    expect(stored[0]!.SortNumber).toBe(7)
  })

  it.each([
    [0, 0, 0],
    [120, 90, 5],
    [121, 70, undefined],
    [-20, 0, 0],
    [400, 0, undefined],
    [0, -70, undefined],
  ])('a cell dragged to %i, %i takes the place %s', (x, y, place) => {
    expect(placeNear(x, y, 100, 70)).toBe(place)
  })
})
