import { expect, test } from 'vitest'
import { withRest } from './figures'

test.each([
  // The binary sum of these figures is a tiny bit below the total.
  [[9989608.59, 8683957.22, 6663171.26, 3506148.73, 2021190.99, 1604039.06], 32468115.85, undefined],
  [[60, 50, 40, 30, 20, 10], 215.5, 15.5],
  [[60, 50], 109.99, -0.01],
  [[60, 50], '**', undefined],
])('rows of %j with a total of %s leave a rest of %s', (figures, total, rest) => {
  const rows = withRest(figures.map(money => ({ name: 'a', money })), 'money', total)
  expect(rows.find(({ rest }) => rest)?.money).toBe(rest)
  expect(rows.length).toBe(Math.min(6, figures.length + (rest === undefined ? 0 : 1)))
})
