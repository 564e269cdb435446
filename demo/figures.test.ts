// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { BillDesk, must } from './billdesk'
import { dayFrom, dayText } from './dates'
import { sumMoney } from './money'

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
  return { rows: datasource, total: sumdatasource, money: (field: string) => sumMoney(column(field)) }
}

const byMonth = { datetype: 1 }
const chart = (viewindex: number) => ({ datetype: 1, viewindex })

/** One figure in all reports that know it: by its name a total, after a "+" the sum over all rows. */
const figures: Record<string, [figure: string, pageid: string, condition?: object][]> = {
  sales: [
    ['totalmoney', 'kavrens_sale_order_statistics'],
    ['+totalmoney', 'kavrens_sale_order_statistics_list'],
    ['+totalmoney', 'kavrens_sale_order_statistics_list', byMonth],
    ['+totalmoney', 'kavrens_analysis_statistics_list', chart(0)],
    ['+salemoney', 'kavrens_sale_sum_list'],
    ['discountmoney', 'sale_history'],
    ['salediscountmoney', 'sale_detail'],
    ['+totalmoney', 'sale_sta_gid'],
    ['+totalmoney', 'kavrens_sale_sta_did'],
    ['+totalmoney', 'kavrens_sale_sta_cidrank_je'],
  ],
  profits: [
    ['profit', 'kavrens_sale_order_statistics'],
    ['+wstotal', 'kavrens_sale_order_statistics_list'],
    ['+profit', 'kavrens_sale_sum_list'],
    ['+profit', 'kavrens_analysis_statistics_list', chart(5)],
    ['saleprofit', 'kavrens_analysis_statistics'],
    ['+saleprofit', 'kavrens_analysis_statistics_list'],
    ['profit', 'sale_detail'],
    ['+profit', 'kavrens_sale_sta_cidrank_je'],
  ],
  'number of sales': [
    ['salecount', 'kavrens_sale_order_statistics'],
    ['+salecount', 'kavrens_sale_order_statistics_list', byMonth],
    ['+number', 'kavrens_sale_sta_cidrank_je'],
    ['number', 'sale_sta_gid'],
  ],
  purchases: [
    ['taxedmoney', 'kavrens_buy_order_statistics'],
    ['+totalmoney', 'kavrens_buy_order_statistics_list'],
    ['+totalmoney', 'kavrens_analysis_statistics_list', chart(2)],
    ['taxedmoney', 'buy_history'],
    ['+totalmoney', 'buy_sta_gid'],
    ['+totalmoney', 'kavrens_buy_sta_did_sl'],
  ],
  'purchases not paid yet': [
    ['wftotal', 'kavrens_buy_order_statistics'],
    ['+yftotal', 'kavrens_buy_order_statistics_list'],
    ['jremain', 'buy_history'],
  ],
  'money that came in': [
    ['sktotal', 'kavrens_payment_and_receipt_statistics'],
    ['+sktotal', 'kavrens_payment_and_receipt_statistics_list'],
    ['+sktotal', 'kavrens_analysis_statistics_list', chart(1)],
    ['sktotal', 'arap_skhistory'],
    ['+totalmoney', 'arap_return_arbyaccount_app'],
  ],
  'money that went out': [
    ['fktotal', 'kavrens_payment_and_receipt_statistics'],
    ['fktotal', 'arap_fkhistory'],
    ['+totalmoney', 'arap_return_apbyaccount_app'],
  ],
  fees: [
    ['feemoney', 'kavrens_analysis_statistics'],
    ['+feemoney', 'kavrens_analysis_statistics_list'],
    ['+feemoney', 'kavrens_analysis_statistics_list', chart(4)],
    ['+taxedmoney', 'kavrens_other_expenses_list'],
  ],
  'goods that went out': [
    ['outcount', 'kavrens_stock_in_out_statistics'],
    ['+outcount', 'kavrens_stock_in_out_statistics_list'],
    ['+outcount', 'kavrens_analysis_statistics_list', chart(3)],
    ['outqty', 'stock_status_detail'],
  ],
  'goods that came in': [
    ['incount', 'kavrens_stock_in_out_statistics'],
    ['+incount', 'kavrens_stock_in_out_statistics_list'],
    ['inqty', 'stock_status_detail'],
  ],
}

test.each(Object.entries(figures))(`from ${begindate} on, %s come to the same wherever they are asked for`, async (_, reports) => {
  const found = await Promise.all(reports.map(async ([figure, pageid, condition]) => {
    const { total, money } = await report(pageid, condition)
    return [pageid, figure.startsWith('+') ? money(figure.slice(1)) : total[figure]]
  }))
  const [, figure] = found[0]!
  expect(figure).toBeTruthy()
  expect(found).toEqual(found.map(([pageid]) => [pageid, figure]))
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

/** What somebody owes, or an account holds: before the month, and at its end. */
const before = dayText(dayFrom(new Date(`${begindate}T00:00`), -1))
const atBothEnds = (pageid: string) => Promise.all([before, enddate].map((endmodifydate) => report(pageid, { endmodifydate })))

test.each([
  ['ar', 'arap_arbydealer_bybilldate', 'arap_detail_arbydealer_bybilldate'],
  ['ap', 'arap_apbydealer_bybilldate', 'arap_detail_apbydealer_bybilldate'],
])(`from ${begindate} on, what was owed and what moved come to what is owed: %s`, async (side, balances, statement) => {
  const [old, owed] = await atBothEnds(balances)
  expect(owed!.rows.length).toBeGreaterThan(5)
  for (const { did, [`${side}total`]: balance } of owed!.rows) {
    const { rows, total } = await report(statement, { did })
    const opening = old!.rows.find((row: { did: number }) => row.did === did)?.[`${side}total`] ?? 0
    expect([rows[0], rows.at(-1)].map((row) => row[`${side}total`])).toEqual([opening, balance])
    expect(sumMoney([opening, total[`raise${side}money`], -total[`reduce${side}money`]])).toBe(balance)
  }
})

test(`from ${begindate} on, what the accounts held and what moved come to what they hold`, async () => {
  const [[old, held], flow] = await Promise.all([atBothEnds('finance_cash_bank'), report('finance_foundsflow')])
  for (const [at, { aid, _total }] of held!.rows.entries()) {
    const { rows, total } = await report('finance_foundsflow_check', { aid })
    expect([rows[0].total, rows.at(-1).total, sumMoney([total.totalj, -total.totald])]).toEqual([old!.rows[at]._total, _total, _total])
    expect(rows.length - 1).toBe(flow.rows.filter((row: { aid: number }) => row.aid === aid).length)
  }
})

test('a transfer carries its money once, and no more than there is', async () => {
  const { datasource: [from, to] } = await must(desk.call('qx.erp.bll.report.reportmanager.getdatalist', { conditionparam: { pageid: 'finance_cash_bank' } }))
  const carry = (money: string, ainid = to.aid) => desk.bill('transfermoney', { aoutid: from.aid, ainid, money })
  for (const refused of [carry('0'), carry('-5'), carry('1e3'), carry('0.001'), carry(`${from._total + 1}`), carry('5', from.aid), carry('5', 999)]) {
    expect((await refused).type).not.toBe('normal')
  }
  await must(carry('80.35'))
  expect(await Promise.all([from, to].map(async ({ aid, _total }) => sumMoney([await desk.held(aid), -_total])))).toEqual([-80.35, 80.35])
  const { call } = await desk.signIn('sales', 'xs123456')
  expect(await call('qx.erp.bll.bill.billbllmanager.transfermoney', { aoutid: from.aid, ainid: to.aid, money: '5' })).toMatchObject({ type: 'nopower_error' })
})
