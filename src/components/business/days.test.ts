/*
 * Checks that surplus days run into the next month: 31 February 2026 is 3 March, but 2 March in
 * leap year 2028.
 */
import { expect, it } from 'vitest'
import { dayOf } from './days'

it.each([
  [[2026, 2, 31], '2026-03-03'],
  [[2028, 2, 31], '2028-03-02'],
  [[2026, 4, 31], '2026-05-01'],
  [[2026, 12, 31], '2026-12-31'],
])('year, month and day %j give %s', (parts, day) => {
  expect(dayOf(parts)).toBe(day)
})
