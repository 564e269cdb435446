import { expect, test } from 'vitest'
import { choose } from './choice'

const statuses = ['-1', '20', '19', '10']
const brands = ['7', '8', '9']

test.each([
  ['a first choice takes the place of "全部"', statuses, '-1', '10', '10'],
  ['several stand in list order', statuses, '10', '20', '20,10'],
  ['"全部" takes the place of all', statuses, '20,10', '-1', '-1'],
  ['"全部" stays when tapped again', statuses, '-1', '-1', '-1'],
  ['the last one off brings "全部" back', statuses, '20', '20', '-1'],
  ['numbers and texts are the same codes', statuses, 20, '10', '20,10'],
  ['what the list does not hold goes', statuses, '0,55', '10', '10'],
  ['a page may start without a value', statuses, undefined, '10', '10'],
  ['a list without "全部": the last one off leaves nothing, not another brand', brands, '8', '8', ''],
])('%s', (_rule, list, value, tapped, expected) => {
  expect(choose(list, value, tapped).join(',')).toBe(expected)
})
