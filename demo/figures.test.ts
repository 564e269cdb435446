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

const month = { begindate: '2026-11-01', enddate: '2026-11-30', beginmodifydate: '2026-11-01', endmodifydate: '2026-11-30' }

/** The totals of a report, and sums over its rows. */
async function report(pageid: string, condition: object = {}) {
  const { datasource, sumdatasource } = await must(desk.call('qx.erp.bll.report.reportmanager.getdatalist', {
    conditionparam: { pageid, ...month, ...condition }, reportparam: { pagerow: '' },
  }))
  const column = (field: string): number[] => datasource.map((row: Record<string, number>) => row[field])
  return { total: sumdatasource, money: (field: string) => sumMoney(column(field)), count: (field: string) => sumQty(column(field)) }
}

test('a month comes to the same wherever it is asked for', async () => {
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

test('money that came in and went out is what the accounts gained', async () => {
  const [paid, flow] = await Promise.all(['kavrens_payment_and_receipt_statistics', 'finance_foundsflow'].map((pageid) => report(pageid)))
  const fees = desk.company.bills.filter(({ header }) => header.status === 20 && header.billdate.startsWith('2026-11')).map(({ header }) => header.afmoney)
  expect(sumMoney([paid!.total.sktotal, -paid!.total.fktotal])).toBe(sumMoney([flow!.total.totalj, -flow!.total.totald, ...fees]))
})
