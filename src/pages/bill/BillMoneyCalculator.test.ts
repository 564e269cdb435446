/*
 * Runs the calculator on plain line objects and compares the figures it leaves there. A table
 * names one rule for each case, with the figures before and after it; edit fills in neutral
 * figures, runs that rule on the line and hands the changed line back. Two more tests cover what
 * depends on the bill type or the precision, and the last table adds lines up into a header. The
 * precisions must be set before a rule runs, because the rules round between their steps.
 */
import { beforeEach, expect, it } from 'vitest'
import type { BillHeader } from '@/core/bills/BillHeader'
import type { BillLine } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { BillMoneyCalculator } from './BillMoneyCalculator'

/**
 * calcGoodsMoney takes a list and a header. The remaining public methods take one line, so any of
 * them can be called by its name with the same argument.
 */
type Rule = Exclude<keyof BillMoneyCalculator, 'calcGoodsMoney'>

// The expected figures presume two decimals. EnableBuyCutRate gives line discounts to purchases
// but not to sales, and reCalcByTaxedMoney takes a different branch for each.
beforeEach(() => config.setErpCfg({ QtyPrecision: 2, PricePrecision: 2, MoneyPrecision: 2, EnableBuyCutRate: true }))

/**
 * The rules write into the object they get, so the case is copied first. Quantity and price have
 * no default here: an absent quantity is itself a case, and the rules treat it differently from 0.
 */
function edit(rule: Rule, line: BillLine, billtype: BillType = BillType.Sale): BillLine {
  // The amounts must be there as 0. The rules ask whether a figure is there and is 0, so an absent
  // one would lead them into another branch. The line is spread last and overrides these.
  const edited = { discount: 100, tax: 0, qtyrate: 1, totalmoney: 0, discountmoney1: 0, mdiscountprice1: 0, mtaxedprice: 0, ...line }
  new BillMoneyCalculator({ billtype })[rule](edited)
  return edited
}

// An example, the first case: 3 × 10 is 30, 90 % of that is 27 and 9 apiece; 13 % tax makes 30.51,
// which is 10.17 apiece, with 3.51 of tax. The unit holds 12, so the base price is 0.83. In the
// case of half a cent, 5 % of 21693.9 is 1084.695, and the order of multiplying and dividing
// decides which way it goes.
it.each<[string, Rule, BillLine, BillLine]>([
  ['quantity: every figure follows, each from the rounded one before', 'reCalcByMqty',
    { mqty: 3, qtyrate: 12, mprice: 10, discount: 90, tax: 13 },
    { qty: 36, totalmoney: 30, discountmoney1: 27, mdiscountprice1: 9, price: 0.83, discountmoney: 27, mdiscountprice: 9, taxedmoney: 30.51, mtaxedprice: 10.17, taxmoney: 3.51 }],
  ['quantity: without a discount and a rate, 100 and 1 count', 'reCalcByMqty',
    { mqty: 2, mprice: 1.234, discount: 0, qtyrate: 0 },
    { discount: 100, nqtyrate: 1, qty: 2, mprice: 1.234, totalmoney: 2.47, price: 1.23 }],
  ['quantity 0 keeps the prices', 'reCalcByMqty',
    { mqty: 0, mprice: 10, discount: 80, tax: 10 },
    { totalmoney: 0, taxedmoney: 0, mdiscountprice1: 8, mtaxedprice: 8.8 }],
  ['price: the amount is calculated with the price as typed', 'reCalcByMprice',
    { mqty: 100, mprice: 1.2345, tax: 10 },
    { totalmoney: 123.45, mprice: 1.23, taxedmoney: 135.8, mtaxedprice: 1.36, taxmoney: 12.35 }],
  ['price after an amount gives the quantity', 'reCalcByMprice',
    { mqty: 0, totalmoney: 20, mprice: 8, qtyrate: 12 },
    { mqty: 2.5, qty: 30, totalmoney: 20, discountmoney: 20 }],
  ['price 0 takes the amount away', 'reCalcByMprice',
    { mqty: 0, totalmoney: 20, mprice: 0 },
    { mqty: 0, totalmoney: 0, taxedmoney: 0 }],
  ['price: an absent quantity is not calculated', 'reCalcByMprice',
    { totalmoney: 20, mprice: 8 },
    { totalmoney: 0, taxedmoney: 0, mprice: 8 }],
  ['taxed price: it is calculated from the price, whatever was typed', 'reCalcByTaxedPrice',
    { mqty: 1, mprice: 5, mtaxedprice: 9 },
    { mtaxedprice: 5, taxedmoney: 5 }],
  ['discounted price makes the discount', 'reCalcByDiscountPrice1',
    { mqty: 2, totalmoney: 30, mprice: 15, mdiscountprice1: 10 },
    { discountmoney1: 20, discount: 66.67, mprice: 15, taxedmoney: 20 }],
  ['discounted price of a free line is its price', 'reCalcByDiscountPrice1',
    { mqty: 2, discount: 50, mdiscountprice1: 10 },
    { discount: 100, mprice: 10, price: 10, totalmoney: 20 }],
  ['discounted price without quantity and amount gives the price before the discount', 'reCalcByDiscountPrice1',
    { mqty: 0, discount: 80, tax: 10, mdiscountprice1: 8 },
    { mprice: 10, price: 10, mtaxedprice: 8.8 }],
  ['discounted price after a discounted amount gives the quantity', 'reCalcByDiscountPrice1',
    { mqty: 0, discount: 50, discountmoney1: 20, mdiscountprice1: 5 },
    { mqty: 4, totalmoney: 40, mprice: 10, taxedmoney: 20 }],
  ['amount gives the price', 'reCalcByTotalMoney',
    { mqty: 4, totalmoney: 10, discount: 90, qtyrate: 2 },
    { mprice: 2.5, price: 1.25, discountmoney1: 9, mdiscountprice1: 2.25, totalmoney: 10 }],
  ['amount: half a cent is rounded as the server does it', 'reCalcByTotalMoney',
    { mqty: 1, totalmoney: 21693.9, discount: 5 },
    { discountmoney1: 1084.7 }],
  ['amount with a price alone gives the quantity', 'reCalcByTotalMoney',
    { mqty: 0, mprice: 4, price: 7, totalmoney: 10 },
    { mqty: 2.5, price: 7, taxedmoney: 10 }],
  ['amount alone leaves quantity and price open', 'reCalcByTotalMoney',
    { mqty: 0, mprice: 0, totalmoney: 10, discount: 50, tax: 10 },
    { mqty: 0, mprice: 0, discountmoney1: 5, taxedmoney: 5.5, mdiscountprice1: 0 }],
  ['discounted amount changes the discount, not the amount', 'reCalcByDiscountMoney1',
    { mqty: 2, totalmoney: 100, discountmoney1: 85 },
    { discount: 85, totalmoney: 100, mdiscountprice1: 42.5, taxedmoney: 85 }],
  ['discounted amount of a free line is its amount', 'reCalcByDiscountMoney1',
    { mqty: 2, price: 3, discount: 50, discountmoney1: 85 },
    { discount: 100, totalmoney: 85, mprice: 42.5, price: 3 }],
  ['discounted amount with a discounted price gives the quantity', 'reCalcByDiscountMoney1',
    { mqty: 0, discount: 50, mdiscountprice1: 5, discountmoney1: 20 },
    { mqty: 4, totalmoney: 40, taxedmoney: 20 }],
  ['discounted amount alone leaves quantity and price open', 'reCalcByDiscountMoney1',
    { mqty: 0, discount: 0, tax: 10, discountmoney1: 20 },
    { discount: 100, totalmoney: 20, taxedmoney: 22 }],
  ['taxed amount without line discounts makes the price', 'reCalcByTaxedMoney',
    { mqty: 2, totalmoney: 80, discount: 50, taxedmoney: 50, qtyrate: 5 },
    { discount: 100, totalmoney: 50, mprice: 25, price: 5, taxmoney: 0 }],
  ['taxed amount with a taxed price gives the quantity', 'reCalcByTaxedMoney',
    { mqty: 0, mtaxedprice: 11, tax: 10, taxedmoney: 33 },
    { mqty: 3, discountmoney1: 30, totalmoney: 30, mprice: 10, taxmoney: 3 }],
  ['taxed amount alone leaves quantity and price open', 'reCalcByTaxedMoney',
    { mqty: 0, tax: 10, discount: 50, taxedmoney: 33 },
    { discountmoney1: 30, totalmoney: 60, taxmoney: 3, mqty: 0 }],
  ['tax', 'reCalcByTax',
    { mqty: 2, discountmoney1: 20, tax: 13 },
    { taxedmoney: 22.6, mtaxedprice: 11.3, taxmoney: 2.6, discountmoney: 20 }],
  ['tax of an amount without a price', 'reCalcByTax',
    { mqty: 0, discountmoney1: 20, tax: 13 },
    { taxedmoney: 22.6, taxmoney: 2.6 }],
  ['tax of a price without a quantity', 'reCalcByTax',
    { mqty: 0, mdiscountprice1: 10, discount: 50, tax: 10 },
    { mtaxedprice: 11, mprice: 20 }],
  ['discount', 'reCalcByDiscount',
    { mqty: 3, totalmoney: 10, discount: 33.333 },
    { discount: 33.333, discountmoney1: 3.33, mdiscountprice1: 1.11, taxedmoney: 3.33 }],
  ['discount 0 gives the goods away', 'reCalcByDiscount',
    { mqty: 3, totalmoney: 10, discount: 0 },
    { discountmoney1: 0, taxedmoney: 0 }],
  ['discount of a price without a quantity', 'reCalcByDiscount',
    { mqty: 0, mprice: 10, discount: 90, tax: 10 },
    { mdiscountprice1: 9, mtaxedprice: 9.9 }],
  ['share of the bill discount leaves the line discount as it is', 'reCalcByCutOffTaxedMoney',
    { mqty: 2, totalmoney: 40, discountmoney1: 20, taxedmoney: 11, tax: 10, scoremoney: 1 },
    { totalmoney: 40, discountmoney1: 20, discountmoney: 10, mtaxedprice: 5.5, mdiscountprice: 5, taxmoney: 1, discountamount: 10, cutoffmoney: 9 }],
])('%s', (_, rule, line, expected) => {
  // Compares the listed figures and ignores the others. A figure that a rule has to leave alone
  // must therefore be listed too, as the price of 7 is where an amount gives the quantity.
  expect(edit(rule, line)).toMatchObject(expected)
})

// 60 of 80 makes a discount of 75 %, and amount and price stay. On the sale in the table above,
// the typed amount replaces the total and the discount goes back to 100.
it('a taxed amount changes the discount if the bill type has line discounts', () => {
  expect(edit('reCalcByTaxedMoney', { mqty: 2, totalmoney: 80, mprice: 40, taxedmoney: 60 }, BillType.Purchase))
    .toMatchObject({ discount: 75, totalmoney: 80, mprice: 40 })
})

// 5 / 100 is 0.05, which rounds to a quantity of 0 without decimals. The prices are then divided
// by that 0, and their rounding turns the infinite results into 0. The amount of 5 survives, as it
// isn't derived from the quantity.
it('a quantity that rounds to 0 leads to no infinite price', () => {
  config.setErpCfg({ QtyPrecision: 0 })
  const line = edit('reCalcByTotalMoney', { mqty: 0, mprice: 100, totalmoney: 5 })
  expect(line).toMatchObject({ mqty: 0, mdiscountprice1: 0, mdiscountprice: 0, mtaxedprice: 0, taxedmoney: 5 })
})

// The sale leaves the fee of 5 out of 13.35, while the return adds its 0.1 and makes 13.45. The
// quantity goes to outqty or inqty, depending on the store that the bill type uses.
it.each<[string, number, Partial<BillHeader>, Partial<BillHeader>]>([
  ['a seller bears the fees', BillType.Sale, { feecarrier: 0, feemoney: 5 }, { billmoney: 13.35, outqty: 7 }],
  // Loaded figures may be texts.
  ['a buyer pays them', BillType.SaleReturn, { feecarrier: 1, feemoney: '0.1' as unknown as number, cutofftaxedmoney: 1 }, { billmoney: 13.45, inqty: 7, cutoffmoney: 1 }],
])('adds up the lines: %s', (_, billtype, header, expected) => {
  config.setErpCfg({ QtyPrecision: 0 })
  // The amounts add up to 10.25 + 3.1 = 13.35 and the quantities to 7. Without a conversion, the
  // text would be appended instead of added. The empty line has to count as 0, since one NaN would
  // spoil the sums.
  const lines = [{ mqty: 2, totalmoney: 10.25, taxedmoney: 10.25 }, { mqty: 5, totalmoney: 3.1, taxedmoney: '3.10' as unknown as number }, {}]
  new BillMoneyCalculator({ billtype }).calcGoodsMoney(lines, header)
  expect(header).toMatchObject({ ...expected, qty: 7, totalmoney: 13.35, taxedmoney: 13.35, taxmoney: 0 })
})
