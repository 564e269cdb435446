/*
 * Checks both ways of rounding, and the reading and writing of dates and spoken numbers. Stored
 * figures follow the exact value of the double, shown figures the digits a person would write, so
 * 1.005 ends as 1 in one and as 1.01 in the other. The number of places comes from the shared
 * configuration, which the tests set first.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { config } from './config'
import { date, escapeRegExp, fixDiscount, fixMoney, fixQty, formatChineseToNumber, GetMoney, GetPrice, GetQty, percent } from './formatter'

// Setting the whole record also drops a switch such as `ForceMoney` that an earlier case left on.
beforeEach(() => config.setErpCfg({ QtyPrecision: 2, PricePrecision: 2, MoneyPrecision: 2 }))

describe('figures to store', () => {
  // 0.125 is exact in binary, so it is a true half and goes away from zero. `toBe` tells -0 from
  // 0, so -0.001 must give a plain 0. The figure near 9e13 is too large for the quick path and
  // goes through `toFixed`.
  it.each([
    [1.005, 2, 1],
    [0.125, 2, 0.13],
    [-0.125, 2, -0.13],
    [2.5, 0, 3],
    [-2.5, 0, -3],
    [-0.001, 2, 0],
    [12345678.125, 2, 12345678.13],
    [90071992547409.92, 1, 90071992547409.9],
    ['12.346', 2, 12.35],
    ['', 2, 0],
    [undefined, 2, 0],
    [NaN, 2, 0],
    [1 / 0, 2, 0],
  ])('%s to %i places is %s', (value, MoneyPrecision, expected) => {
    config.setErpCfg({ MoneyPrecision })
    expect(fixMoney(value)).toBe(expected)
  })

  it('are the nearest decimals of the exact stored values', () => {
    // A double is a whole number of 2^-60 as long as it is no smaller than about a thousandth.
    const scale = 2n ** 60n
    for (let i = 1; i < 2000; i++) {
      // Spreads the values up to about 100, some of them next to a half cent: i = 10 gives 79.19 +
      // 0.005 = 79.195.
      const value = (i * 7919 % 100003) / 1000 + 0.005
      const exact = BigInt(value * 2 ** 60)
      // Whole-number arithmetic for the floor of 100 * value + 0.5, free of rounding errors: 0.125
      // gives 12.5 + 0.5, so 13 cents.
      const cents = (exact * 200n + scale) / (scale * 2n)
      expect(fixDiscount(value)).toBe(Number(cents) / 100)
      expect(fixDiscount(-value)).toBe(-Number(cents) / 100)
    }
  })
})

describe('figures to show', () => {
  // Null counts as 0 and gets its places, but undefined is no number and gives a bare '0'. The 100
  // keeps its zeros because they are cut only from a text with a decimal point.
  it.each([
    [1.005, 2, false, '1.01'],
    [-1.005, 2, false, '-1.01'],
    [0.335 * 3, 2, false, '1.01'],
    [12345678.005, 2, false, '12345678.01'],
    [0.1 + 0.2, 2, true, '0.30'],
    [2.5, 0, false, '3'],
    [-2.5, 0, true, '-3'],
    [100, 0, false, '100'],
    [1.2, 2, true, '1.20'],
    [1.2, 2, false, '1.2'],
    [3, 2, false, '3'],
    [-0.0001, 2, false, '0'],
    [-0.0001, 2, true, '0.00'],
    ['12.345', 2, false, '12.35'],
    [null, 2, true, '0.00'],
    [undefined, 2, true, '0'],
    ['abc', 2, true, '0'],
    ['**', 2, true, '**'],
  ])('%s with %i places, all of them: %s, is %s', (value, MoneyPrecision, ForceMoney, expected) => {
    config.setErpCfg({ MoneyPrecision, ForceMoney })
    expect(GetMoney(value)).toBe(expected)
  })

  it('follow the precision and switch of their own kind', () => {
    // `ForceDecimal` pads prices and `ForceMoney` amounts; quantities have no such switch.
    config.setErpCfg({ QtyPrecision: 0, PricePrecision: 3, MoneyPrecision: 1, ForceDecimal: true, ForceMoney: false })
    expect([GetQty(1.5), GetPrice(1.5), GetMoney(1.5), fixQty(1.5)]).toEqual(['2', '1.500', '1.5', 2])
  })

  it('have as many places as the configuration says, also where it says so as a text', () => {
    config.setErpCfg({ MoneyPrecision: '3' })
    expect(GetMoney(1.2345)).toBe('1.235')
  })

  it('have two places before the configuration is loaded', () => {
    config.setErpCfg(undefined)
    expect([GetMoney(1.234), fixMoney(1.234)]).toEqual(['1.23', 1.23])
  })

  // Moving the decimal point turns 0.28345 into 28.345 without a multiplication error, which then
  // rounds to 28.35.
  it.each([[0.5, 2, '50.00%'], [0.1234, 1, '12.3%'], [0.28345, 2, '28.35%'], ['abc', 2, 'abc'], [undefined, 2, undefined]])(
    'percent of %s with %i places is %s', (value, places, expected) => expect(percent(value, places)).toBe(expected))
})

// A single letter is written without padding, and a second run of the same letter stays as text.
// 30 February would roll over into March, so the check of the month refuses it.
it.each([
  ['2024-01-05', 'yyyy-MM-dd', '2024-01-05'],
  ['2024/3/9 10:04:05', 'yy.M.d hh:mm:ss q', '24.3.9 10:04:05 1'],
  ['2024-03-09T10:04:05.123', 'MM/MM S SS', '03/MM 123 SS'],
  [new Date(2024, 11, 31), 'MM-dd', '12-31'],
  ['2024-02-30', 'yyyy-MM-dd', ''],
  ['soon', 'yyyy-MM-dd', ''],
  [undefined, 'yyyy-MM-dd', ''],
  [new Date(NaN), 'yyyy-MM-dd', ''],
  ['2024-01-05', '', ''],
])('date: %s as "%s" is "%s"', (value, pattern, expected) => expect(date(value, pattern)).toBe(expected))

// 万 and 亿 close a section: in 一亿二千万 the 二千 is collected first and then multiplied by 10,000, which
// gives 20,000,000 on top of 100,000,000.
it.each([
  ['35个', 35],
  ['007', 7],
  ['3.5元', 3.5],
  ['十', 10],
  ['十五', 15],
  ['二十', 20],
  ['一百零五', 105],
  ['三万二千', 32000],
  ['一亿二千万', 120_000_000],
  ['一万五', 10005],
  ['贰佰', undefined],
  ['五个', undefined],
  ['', undefined],
])('the spoken text "%s" means %s', (text, number) => expect(formatChineseToNumber(text)).toBe(number))

it('makes a text match only itself', () => {
  expect(escapeRegExp('a+b (c)')).toBe('a\\+b \\(c\\)')
})
