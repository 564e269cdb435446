// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { BillDesk, must } from './billdesk'
import { dayFrom, dayText } from './dates'
import { sumMoney } from './money'

/**
 * Opened and reset once, then shared: what one test books is still there for the next.
 */
let desk: BillDesk
beforeAll(async () => {
  desk = await BillDesk.open()
  await desk.reset()
})
afterAll(() => desk.close())

type Figures = Record<string, number>

async function report(pageid: string, condition: object): Promise<{ rows: Figures[], total: Figures }> {
  const { datasource, sumdatasource } = await must(desk.call('qx.erp.bll.report.reportmanager.getdatalist', {
    conditionparam: { pageid, ...condition }, reportparam: { pagerow: '' },
  }))
  return { rows: datasource, total: sumdatasource }
}

/** Some month that began within the records, or before them. */
function someMonth() {
  // Months count from 0, so 10 is November. Days past its end roll over: 1 + 49 gives November 50,
  // which is December 20. The period then ends 0 to 29 days later, so it may be a single day.
  const begin = new Date(2026, 10, 1 + Math.floor(Math.random() * 50))
  const days = [begin, dayFrom(begin, Math.floor(Math.random() * 30))].map(dayText) as [string, string]
  return { before: dayText(dayFrom(begin, -1)), begin: days[0], end: days[1] }
}

test.each([someMonth()])('from $begin to $end, what there was and what moved come to what there is', async ({ before, begin, end }) => {
  // The reports name their period differently, so both spellings are sent to each.
  const days = { begindate: begin, enddate: end, beginmodifydate: begin, endmodifydate: end }

  for (const [side, balances, statement] of [
    ['ar', 'arap_arbydealer_bybilldate', 'arap_detail_arbydealer_bybilldate'],
    ['ap', 'arap_apbydealer_bybilldate', 'arap_detail_apbydealer_bybilldate'],
  ] as const) {
    // Two snapshots: the evening before the period, and its last day.
    const [old, owed] = await Promise.all([before, end].map((endmodifydate) => report(balances, { endmodifydate })))
    // A dealer without a row in the earlier snapshot had no balance yet, which counts as 0.
    const of = ({ rows }: typeof old, did: number) => rows.find((row) => row.did === did)?.[`${side}total`] ?? 0
    for (const { did } of owed!.rows) {
      const { rows, total } = await report(statement, { did, ...days })
      // The statement opens with the old balance, and its last row must arrive at the new one. In
      // between, old + raised − reduced must give the same figure.
      expect(rows[0]![`${side}total`]).toBe(of(old!, did!))
      expect(sumMoney([of(old!, did!), total[`raise${side}money`]!, -total[`reduce${side}money`]!])).toBe(of(owed!, did!))
      expect(rows.at(-1)![`${side}total`]).toBe(of(owed!, did!))
    }
  }

  const [held, flow] = await Promise.all([report('finance_cash_bank', { endmodifydate: `${end} 23:59:59` }), report('finance_foundsflow', days)])
  for (const { aid, _total } of held.rows) {
    const { rows, total } = await report('finance_foundsflow_check', { aid, ...days })
    // The running total in the last row and the sum of money in less money out must both match
    // what the account holds.
    expect([rows.at(-1)!.total, sumMoney([total.totalj!, -total.totald!])]).toEqual([_total, _total])
    // One row is the opening balance; the others must match the account's movements in the overall
    // flow.
    expect(rows.length - 1).toBe(flow.rows.filter((row) => row.aid === aid).length)
  }
})

test('a transfer carries its money once, and no more than there is', async () => {
  const { datasource: [from, to] } = await must(desk.call('qx.erp.bll.report.reportmanager.getdatalist', { conditionparam: { pageid: 'finance_cash_bank' } }))
  const carry = (money: string, ainid = to.aid) => desk.bill('transfermoney', { aoutid: from.aid, ainid, money })
  // Nothing, a negative sum, an exponent, a fraction of a cent, more than the account holds, a
  // transfer to the same account, and an account id that has no match.
  for (const refused of [carry('0'), carry('-5'), carry('1e3'), carry('0.001'), carry(`${from._total + 1}`), carry('5', from.aid), carry('5', 999)]) {
    expect((await refused).type).not.toBe('normal')
  }
  await must(carry('80.35'))
  // Compares differences, since the opening balances are whatever the records hold.
  expect(await Promise.all([from, to].map(async ({ aid, _total }) => sumMoney([await desk.held(aid), -_total])))).toEqual([-80.35, 80.35])
  const { call } = await desk.signIn('sales', 'xs123456')
  expect(await call('qx.erp.bll.bill.billbllmanager.transfermoney', { aoutid: from.aid, ainid: to.aid, money: '5' })).toMatchObject({ type: 'nopower_error' })
})
