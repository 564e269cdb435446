import { describe, expect, it } from 'vitest'
import { hideRow, moveRow, placeNear, placeRows, showRow, shownRows } from './dragSorts'

type Named = { name: string, isShow: number, SortNumber?: number }

/** Capitals are shown, small letters hidden. */
const rowsOf = (names: string) => placeRows<Named>([...names].map(name => ({ name, isShow: name < 'a' ? 1 : 0 })))
const order = (rows: ReturnType<typeof rowsOf>) => {
  const shown = shownRows(rows)
  expect(shown.map(row => row.SortNumber)).toEqual(shown.map((_, place) => place))
  return shown.map(row => row.name).join('')
}

describe('dragSorts', () => {
  it.each([
    ['forwards', 'ABCDe', 0, 2, 'BCAD'],
    ['backwards', 'ABCDe', 3, 1, 'ADBC'],
    ['behind the last shown one', 'ABCde', 0, 3, 'BCA'],
    ['nowhere', 'ABCde', 2, 4, 'ABC'],
  ])('moves a row %s', (_, names, from, to, expected) => {
    const rows = rowsOf(names)
    expect(moveRow(rows, rows[from]!, to)).toBe(expected !== 'ABC')
    expect(order(rows)).toBe(expected)
  })

  it('closes the gap of a hidden row and shows it again behind the others', () => {
    const rows = rowsOf('ABCDe')
    hideRow(rows, rows[1]!)
    expect(order(rows)).toBe('ACD')
    showRow(rows, rows[4]!)
    showRow(rows, rows[1]!)
    expect(order(rows)).toBe('ACDeB')
  })

  it('closes up a stored order with gaps and doubles, in copies', () => {
    const stored = [{ name: 'B', isShow: 1, SortNumber: 7 }, { name: 'A', isShow: 1, SortNumber: 2 }, { name: 'C', isShow: 1, SortNumber: 7 }]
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
  ])('finds the place at %i, %i', (x, y, place) => {
    expect(placeNear(x, y, 100, 70)).toBe(place)
  })
})
