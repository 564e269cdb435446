/*
 * Checks the geometry of a line chart without drawing it: the scale, the curve, the texts at the
 * points and the dates below. Points are in percent from the upper left corner, so a smaller `y`
 * is higher up.
 */
import { expect, test } from 'vitest'
import { bend, placeTexts, scaleFor, textStep } from './lines'

test.each([
  [[9130.96, 13357.57, 4133.01], [0, 5000, 10000, 15000]],
  [[3, 1], [0, 1, 2, 3]],
  [[0, 0], [0, 1]],
  [[], [0, 1]],
  [[-120, 460], [-200, 0, 200, 400, 600]],
  [[0.3], [0, 1]],
])('the scale for %j has round figures and includes 0', (figures, scale) => {
  // For -120 to 460, a fifth of the span is 116, which is rounded up to steps of 200: from -200 to
  // 600.
  expect(scaleFor(figures)).toEqual(scale)
})

test('a curved line runs through its points, and never above or below them', () => {
  const points = [{ x: 0, y: 100 }, { x: 30, y: 10 }, { x: 60, y: 90 }, { x: 90, y: 95 }]
  const line = bend(points)
  expect(points.every(({ x, y }) => line.some(at => Math.abs(at.x - x) + Math.abs(at.y - y) < 1e-9))).toBe(true)
  // The last condition checks the end on its own: after the valley at 90, the curve may not pass
  // 95.
  expect(line.filter(({ x, y }) => y < 10 || y > 100 || x > 30 && y > 95)).toEqual([])
  expect(bend(points.slice(0, 1))).toEqual([points[0]])
})

test('figures cover neither the line nor each other, and the latest one finds its place first', () => {
  const placed = (...points: [x: number, y: number, text: string][]) => {
    const all = points.map(([x, y, text]) => ({ x, y, text }))
    return placeTexts(all, bend(all)).map(({ at, lean, above }) => [at, lean, above])
  }
  expect(placed([50, 50, '8042.4'])).toEqual([[0, 0.5, true]])
  // A peak between two valleys.
  expect(placed([0, 60, '8042.4'], [50, 10, '8042.4'], [100, 60, '8042.4'])).toEqual([[2, 1, false], [1, 0.5, true], [0, 0, false]])
  // The three points nearly coincide: the latest text goes above, the next one below, and the
  // earliest finds no room.
  expect(placed([49, 50, '8042.4'], [49.5, 50, '8042.5'], [50, 50, '8042.6']).map(([at]) => at)).toEqual([2, 1])
})

test('some dates below the plot are left out where they would cover each other', () => {
  // A date takes 5 * 0.13 + 0.08 = 0.73 rem of the 6 rem: 31 dates need 3.77 widths, so every 4th
  // is written.
  expect([7, 31, 366].map(count => textStep(Array<string>(count).fill('12-25')))).toEqual([1, 4, 45])
  expect(textStep([])).toBe(0)
})
