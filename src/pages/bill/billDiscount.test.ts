import { beforeEach, expect, it } from 'vitest'
import type { BillLine } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { grossTotal, spreadDiscount } from './billDiscount'
import { BillMoneyCalculator } from './BillMoneyCalculator'

const calculator = new BillMoneyCalculator({ billtype: BillType.Sale })

// Starts each case with an empty configuration, so that no setting carries over.
beforeEach(() => config.setErpCfg({}))

const line = (money: number, rest: BillLine = {}): BillLine => ({ mqty: 1, tax: 0, taxedmoney: money, discountmoney1: money, ...rest })

it.each<[string, BillLine[], number, number, (number | undefined)[]]>([
  ['by what the lines cost', [line(30), line(30), line(40)], 10, 10, [3, 3, 4]],
  ['the last line takes the cents left over', [line(1), line(1), line(1)], 1, 1, [0.33, 0.33, 0.34]],
  ['a second discount replaces the first', [line(20, { cutofftaxedmoney: 10 }), line(30)], 30, 30, [15, 15]],
  ['the last line with money takes the cents left over', [line(1), line(1), line(0)], 1, 1, [0.5, 0.5, 0]],
  ['no line falls below 0', [line(0.06), line(0.06), line(0.06), line(0.01)], 0.17, 0.17, [0.05, 0.05, 0.06, 0.01]],
  ['gifts take nothing', [line(50), line(0, { isgift: 1 })], 5, 5, [5, undefined]],
  ['gifts alone can bear no discount', [line(0, { isgift: 1 })], 5, 0, [undefined]],
])('spreads a discount: %s', (_, lines, amount, spread, shares) => {
  // Shares that lines already have are counted back in. In the third case that gives 20 + 10 + 30
  // = 60, so a discount of 30 halves both lines.
  const gross = grossTotal(lines)
  expect(spreadDiscount(lines, amount, calculator)).toBe(spread)
  expect(lines.map(({ cutofftaxedmoney }) => cutofftaxedmoney)).toEqual(shares)
  // Adding up plain numbers can leave a tiny binary remainder, so this sum is compared
  // approximately.
  expect(lines.reduce((sum, { taxedmoney }) => sum + taxedmoney!, 0)).toBeCloseTo(gross - spread)
})

it('gives each line its share back, also one that came without tax', () => {
  // Both lines cost 113 before the discount: 102 + 11, and 101.7 + 10 × 1.13.
  const lines = [
    line(100, { tax: 13, taxedmoney: 102, discountmoney: 90.27, cutofftaxedmoney: 11 }),
    line(100, { tax: 13, taxedmoney: 101.7, discountmoney: 90, cutoffmoney: 10 }),
  ]
  spreadDiscount(lines, 0, calculator)
  expect(lines).toMatchObject(Array(2).fill({ taxedmoney: 113, discountmoney: 100, taxmoney: 13, cutofftaxedmoney: 0, cutoffmoney: 0, discountamount: 0 }))
})
