import { expect, test } from 'vitest'
import { fittingTexts, pathThrough, scaleFor } from './lines'

test.each([
  [[9130.96, 13357.57, 4133.01], [0, 5000, 10000, 15000]],
  [[3, 1], [0, 1, 2, 3]],
  [[0, 0], [0, 1]],
  [[], [0, 1]],
  [[-120, 460], [-200, 0, 200, 400, 600]],
  [[0.3], [0, 1]],
])('the scale of %j has round figures around it and 0', (figures, scale) => {
  expect(scaleFor(figures)).toEqual(scale)
})

test('a bent line is flat at its peak, and one point draws nothing', () => {
  expect(pathThrough([{ x: 0, y: 100 }, { x: 30, y: 10 }, { x: 60, y: 100 }], true)).toMatch(/ 20 10 30 10C40 10 /)
  expect(pathThrough([{ x: 50, y: 3 }], true)).toBe('M50 3')
})

test('of figures that would cover one another the latest stands', () => {
  const points = [0, 3, 100].map(x => ({ x, y: 50 }))
  expect(fittingTexts(points, ['8042.4', '8042.5', '9'])).toEqual([2, 1])
  expect(fittingTexts([points[0]!, { x: 3, y: 80 }], ['8042.4', '8042.5'])).toEqual([1, 0])
})
