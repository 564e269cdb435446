// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { BillDesk, must } from './billdesk'
import { sumMoney, sumQty } from './money'

let desk: BillDesk
beforeAll(async () => {
  desk = await BillDesk.open()
  await desk.reset()
})
afterAll(() => desk.close())

/** Another month at each run; its first day stands in the tests' names. */
const first = String(1 + Math.floor(Math.random() * 24)).padStart(2, '0')
const [begindate, enddate] = [`2026-11-${first}`, `2026-12-${first}`]
const month = { begindate, enddate, beginmodifydate: begindate, endmodifydate: enddate }

/** The totals of a report, and sums over its rows. */
async function report(pageid: string, condition: object = {}) {
  const { datasource, sumdatasource } = await must(desk.call('qx.erp.bll.report.reportmanager.getdatalist', {
    conditionparam: { pageid, ...month, ...condition }, reportparam: { pagerow: '' },
  }))
  const column = (field: string): number[] => datasource.map((row: Record<string, number>) => row[field])
  return { rows: datasource, total: sumdatasource, money: (field: string) => sumMoney(column(field)), count: (field: string) => sumQty(column(field)) }
}

test(`the month from ${begindate} comes to the same wherever it is asked for`, async () => {
  const [sold, days, months, history, goods, dealers, clerks] = await Promise.all([
    'kavrens_sale_order_statistics', 'kavrens_sale_order_statistics_list', 'kavrens_sale_order_statistics_list',
    'sale_history', 'sale_sta_gid', 'kavrens_sale_sta_did', 'kavrens_sale_sta_cidrank_je',
  ].map((pageid, at) => report(pageid, { datetype: at === 2 ? '1' : '' })))
  const { salecount, totalmoney, profit } = sold!.total
  expect([salecount > 100, profit > 0]).toEqual([true, true])
  expect([days, months, clerks].map((by) => [by!.money('totalmoney'), by!.money('profit')])).toEqual(Array(3).fill([totalmoney, profit]))
  expect([history!.total.discountmoney, goods!.money('totalmoney'), dealers!.money('totalmoney')]).toEqual(Array(3).fill(totalmoney))
  expect([days!.count('salecount'), months!.count('salecount'), clerks!.count('number')]).toEqual(Array(3).fill(salecount))

  const [bought, purchases, boughtGoods, suppliers] = await Promise.all(
    ['kavrens_buy_order_statistics', 'buy_history', 'buy_sta_gid', 'kavrens_buy_sta_did_sl'].map((pageid) => report(pageid)))
  expect([purchases!.total.taxedmoney, boughtGoods!.money('totalmoney'), suppliers!.money('totalmoney')]).toEqual(Array(3).fill(bought!.total.taxedmoney))
  expect(purchases!.total.jremain).toBe(bought!.total.wftotal)

  const [moved, movements] = await Promise.all(['kavrens_stock_in_out_statistics', 'stock_status_detail'].map((pageid) => report(pageid)))
  expect(moved!.total).toEqual({ incount: movements!.total.inqty, outcount: movements!.total.outqty })
})

test(`from ${begindate} on, money that came in and went out is what the accounts gained`, async () => {
  const [paid, flow] = await Promise.all(['kavrens_payment_and_receipt_statistics', 'finance_foundsflow'].map((pageid) => report(pageid)))
  const fees = desk.company.bills.filter(({ header }) => header.status === 20 && header.billdate >= begindate && header.billdate <= enddate).map(({ header }) => header.afmoney)
  expect(sumMoney([paid!.total.sktotal, -paid!.total.fktotal])).toBe(sumMoney([flow!.total.totalj, -flow!.total.totald, ...fees]))
})

test.each([
  ['sale_sta_gid', ['gid'], 'sale_detail', 'discountmoney', 'kavrens_sale_order_statistics'],
  ['sale_brand_gid', ['brandid'], 'sale_detail', 'discountmoney', 'kavrens_sale_order_statistics'],
  ['sale_sta_did', ['did', 'dnode'], 'sale_history', 'discountmoney', 'kavrens_sale_order_statistics'],
  ['sale_sta_cid', ['cid'], 'sale_history', 'discountmoney', 'kavrens_sale_order_statistics'],
  ['buy_sta_gid', ['gid', 'gnode'], 'buy_detail', 'taxedmoney', 'kavrens_buy_order_statistics'],
  ['buy_sta_did', ['did', 'dnode'], 'buy_detail', 'taxedmoney', 'kavrens_buy_order_statistics'],
])(`from ${begindate} on, %s breaks down the whole, and its rows are their bills`, async (pageid, keys, bills, money, whole) => {
  const { total, money: sum } = await report(pageid)
  const { salecount, buycount = salecount, totalmoney } = (await report(whole)).total
  expect([total.number, total.totalmoney, sum('totalmoney')]).toEqual([buycount, totalmoney, totalmoney])

  const returns = { billtypes: pageid.startsWith('sale') ? '602' : '502', sid: '1' }
  for (const condition of [{}, { sid: '1' }, returns]) {
    for (const row of (await report(pageid, condition)).rows.slice(0, 3)) {
      const { total } = await report(bills, { ...condition, ...Object.fromEntries(keys.map((key) => [key, row[key]])) })
      expect(total[money]).toBe(row.totalmoney)
      if ('profit' in row) expect(total.profit).toBe(row.profit)
    }
  }
})
