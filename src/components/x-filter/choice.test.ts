/*
 * Checks how one tap changes a section's chosen codes, with the result joined as a page stores it.
 */
import { expect, test } from 'vitest'
import { choose } from './choice'

const statuses = ['-1', '20', '19', '10']
const brands = ['7', '8', '9']

// A code stays if it was either chosen before or tapped, but not both: "10" plus a tap on "20"
// gives "20,10", since the list is filtered in its own order. `undefined` becomes one empty text,
// which matches no code.
test.each([
  ['the first choice replaces "全部"', statuses, '-1', '10', '10'],
  ['several choices have the order of the list', statuses, '10', '20', '20,10'],
  ['"全部" replaces all others', statuses, '20,10', '-1', '-1'],
  ['"全部" stays chosen when it is tapped again', statuses, '-1', '-1', '-1'],
  ['"全部" comes back when the last choice is taken off', statuses, '20', '20', '-1'],
  ['a code may be a number or a text', statuses, 20, '10', '20,10'],
  ['codes that are not in the list are dropped', statuses, '0,55', '10', '10'],
  ['a page may start without a value', statuses, undefined, '10', '10'],
  ['in a list without "全部", nothing is chosen once the last choice is taken off', brands, '8', '8', ''],
])('%s', (_rule, list, value, tapped, expected) => {
  expect(choose(list, value, tapped).join(',')).toBe(expected)
})
