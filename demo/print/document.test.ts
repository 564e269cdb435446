// @vitest-environment node
import { expect, test } from 'vitest'
import { blankGoodsLine, newBill, Sale } from '../records/bills'
import { templateOf } from '../records/printtemplates'
import { totalsOf } from '../records/totals'
import { State } from '../state'
import { documentOf } from './document'

/**
 * A fixed clock: months count from 0, so this is 25 December 2026, 15:30.
 */
const state = new State(() => new Date(2026, 11, 25, 15, 30))
const { company, operator } = state.findOperator('admin')!
/**
 * Printing runs with the rights of a session, so one is opened here and shared by the tests below.
 */
const session = state.signIn(company, operator)

/** What is printed with the company's own template. */
const printed = (code: number, more: object) =>
  documentOf({ session, structure: { ...templateOf(company, code), code, ...more } }, state)

test('a receipt paid into two accounts names both', () => {
  // A preview brings its own data, so the two account names can be given directly without saving a
  // receipt.
  const paidInto = (accounts: object) => printed(801, { isPreview: true, previewData: { header: accounts } }).footer.find(({ title }) => title === '账户')?.value
  expect(paidInto({ afullname1: '现金', afullname2: '微信收款' })).toBe('现金 微信收款')
  // The blank between the two names must not remain when the second is empty.
  expect(paidInto({ afullname1: '现金', afullname2: '' })).toBe('现金')
})

/**
 * The line starts at 667.5, and 7.5 is taken off at the end, which leaves 660. A fee of 20 borne
 * by the buyer makes that 680; borne by the seller it changes nothing.
 */
const untaxed = { discountmoney: 660, taxedmoney: 660 }
test.each([
  ['fees of the buyer', untaxed, { feecarrier: 1, feemoney: 20 }, '商品金额 667.5, 优惠 7.5, 其它费用 20, 合计金额 ￥680'],
  ['fees of the seller', untaxed, { feecarrier: 0, feemoney: 20 }, '商品金额 667.5, 优惠 7.5, 合计金额 ￥660'],
  ['tax', { discountmoney: 660.87, taxmoney: 85.91, taxedmoney: 746.78 }, {}, '商品金额 667.5, 优惠 6.63, 税额 85.91, 合计金额 ￥746.78'],
])('the rows of a printed sale add up to its total: %s', (_, money, fees, rows) => {
  const bill = newBill(Sale, fees, [{ ...blankGoodsLine(), discountmoney1: 667.5, cutofftaxedmoney: 7.5, ...money }])
  const { footer, total } = printed(Sale, { isPreview: true, previewData: { header: { ...bill.header, ...totalsOf(bill) } } })
  // Keeps the rows whose amount starts with a digit from 1 to 9, with or without the currency
  // sign. The total is appended, because it is kept apart from the footer.
  expect([...footer, total!].filter(({ value }) => /^￥?[1-9]/.test(value)).map(({ title, value }) => `${title} ${value}`).join(', ')).toBe(rows)
  // Charges of 0 have to be gone, not printed as 0. The quantity is the one row that may show it.
  expect(footer.filter(({ value }) => value === '0').map(({ title }) => title)).toEqual(['合计数量'])
})

test.each([
  [2, {}, '1.2', '12.5'], [3, {}, '1.205', '12.5'], [3, { price: '0.000' }, '1.205', '12.5'], [4, { price: '0.0000', money: '0.00' }, '1.2050', '12.50'],
])('prices are printed with their own %i decimals, and money with cents: %j', (places, formatter, price, money) => {
  company.settings.PricePrecision = places
  // The price is chosen to fit the decimals of the case, so the test is about trailing zeros and
  // not about rounding.
  const line = { mdiscountprice1: places === 2 ? 1.2 : 1.205, discountmoney1: 12.5 }
  const { columns } = printed(Sale, { isPreview: true, previewData: { header: {}, body0: { datasource: [line] } }, formatter })
  // Without a formatter 12.5 stays as it is, with one it becomes 12.50.
  expect(['单价', '金额'].map(name => columns.find(({ title }) => title === name)!.values[0])).toEqual([price, money])
})

test('a stock statement prints the movements alone, as its page shows them', () => {
  const condition = { pageid: 'stock_status_detail', gid: 2, beginmodifydate: '2026-12-01', endmodifydate: '2026-12-25' }
  const exportinfo = { method: 'qx.erp.bll.report.reportmanager.getdatalist', data: { conditionparam: condition } }
  const { columns } = printed(2504, { exportinfo })
  const codes = columns.find(({ title }) => title === '单据编号')!.values
  // An empty column would pass the next check without proving anything.
  expect(codes.length).toBeGreaterThan(0)
  expect(codes).not.toContain('此前余额')
})
