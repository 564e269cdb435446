/*
 * Checks which typed texts count as figures, and when the message for a wrong one appears.
 */
import { expect, test } from 'vitest'
import { typedNumber, wrongNumber } from './typedNumber'

// Hexadecimal and exponent forms are refused by the pattern; `Number` alone would read them as 16
// and 1000.
test.each<[unknown, number | undefined]>([
  ['1200.50', 1200.5], ['-30', -30], [' .5 ', 0.5], ['7.', 7], ['', 0], [null, 0], [95020.5, 95020.5],
  ['1,200', undefined], ['1，200', undefined], ['12..5', undefined], ['.', undefined], ['-', undefined], ['3 000', undefined],
  ['0x10', undefined], ['1e3', undefined], ['１２', undefined], ['100元', undefined],
])('%j typed as a figure gives %j', (typed, figure) => {
  expect(typedNumber(typed)).toBe(figure)
})

// The sign is no number either, so only its own check spares it the message.
test('the sign for a hidden figure is no mistake, a text that is no number is one', () => {
  expect(wrongNumber('期初应收款', '**')).toBeUndefined()
  expect(wrongNumber('期初应收款', '1,200')).toBe('期初应收款“1,200”不是有效的数字')
})
