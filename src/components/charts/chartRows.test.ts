/*
 * Checks that rows sent in either direction end up earliest first, also across the turn of a year.
 */
import { expect, test } from 'vitest'
import { earliestFirst } from './chartRows'

test.each([
  ['12-31', '01-02'],
  ['12-27', '12-28', '12-30', '01-01'],
  ['2026-12-31', '2027-01-01'],
  ['2026-12', '2027-01'],
])('a line begins with %s, whether the service sends the first or the last day first', (...labels) => {
  const rows = labels.map(date => ({ date }))
  // "01-02" is place 33 and "12-31" is 403; 33 - 403 + 372 = 2 is below 186, so it follows.
  expect([earliestFirst(rows), earliestFirst([...rows].reverse())]).toEqual([rows, rows])
})
