// @vitest-environment node
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import { dayFrom, dayText } from './dates'
import { sumMoney } from './money'
import { Cost } from './records/bills'
import { BillDesk } from './testing/billdesk'
import { BusyMonth } from './testing/busymonth'
import { count, list, listOf, minus, openedBills, owedOnBills, plus, rows, settled, statements, stockToChoose, total, type Asking, type Place } from './testing/places'

/** Each run checks another month with other bills. To repeat a run, write the number from the names of its tests here. */
const seed = Math.floor(Math.random() * 28 * 12 * 100)
/**
 * The seed runs from 0 to 33599. Its remainder by 12 picks the month and its remainder by 28 the
 * day, from 1 to 28, so the day exists in February, too. Seed 100 gives month index 4 and day 1 +
 * 16, which is 17 May 2026. As 12 and 28 share the factor 4, there are 84 different first days;
 * the same day comes with other bills under another seed.
 */
const first = new Date(2026, seed % 12, 1 + seed % 28)
/**
 * Both ends count, so the period has 31 days: from 17 May it reaches to 16 June. `dayFrom` lets
 * the date roll over into the next month.
 */
const [begindate, enddate] = [dayText(first), dayText(dayFrom(first, 30))]
/**
 * The same two days under two pairs of names. Change both pairs together, or the places compared
 * below would be asked about different periods.
 */
const days = { begindate, enddate, beginmodifydate: begindate, endmodifydate: enddate }
/**
 * Balances are taken at the end of a day. The day before the first one therefore gives what was
 * there before the month's own bills, without any of the first day's.
 */
const before = dayText(dayFrom(first, -1))
/**
 * Test names are built while the file loads, before `beforeAll` runs, so this can use only what is
 * known from the seed.
 */
const month = `in the month from ${begindate} (${seed})`

/**
 * One desk with one set of bills serves all the tests below. A test that added or changed a bill
 * would shift the figures that the others compare.
 */
const desk = new BillDesk()
/** One operator sees everything, the other only their own bills. */
const operators = {} as Record<'everything' | 'own bills', Asking>
// The order matters: the staff record is changed after the reset and before that operator signs
// in, and both operators have their `call` before the month is run.
beforeAll(async () => {
  await desk.open()
  desk.clock = first
  await desk.reset()
  // With `scope_bill_creator` set, this operator is limited to their own bills. If no such user
  // exists, `Object.assign` throws on undefined and the setup fails here instead of in some later
  // comparison.
  Object.assign(desk.company.staff.find(({ username }) => username === 'sales')!, { roles: '1', scope_bill_creator: 1 })
  const { call } = await desk.signIn('sales', 'xs123456')
  // The object is filled instead of replaced, because the tests are declared while it is still
  // empty. They look up their operator only when they run.
  Object.assign(operators, { 'everything': { call: desk.call, days }, 'own bills': { call, days } })
  // The run gets the calls of both operators, since each of them needs bills of their own: the
  // tests refuse answers of 0. Its last day is the same as `enddate`.
  await new BusyMonth(desk, seed).run(first, dayFrom(first, 30), [desk.call, call])
})
afterAll(() => desk.close())

/**
 * Asks for rows by month instead of by day. The 31 days touch two months unless they begin on the
 * 1st of a month with 31 days, so a period from 17 May to 16 June must add up from a part of May
 * and a part of June.
 */
const byMonth = { datetype: 1 }
/**
 * `viewindex` picks what the chart shows, and the field to read depends on it: 0 sales, 1 money
 * received, 2 purchases, 3 goods that left the stores, 4 costs, 5 profit. Sales and purchases both
 * use `totalmoney`, so a wrong index there shows only in the amounts.
 */
const chart = (viewindex: number) => ({ datetype: 1, viewindex })
/**
 * An empty begin leaves the period open at the start, while its end stays. Stock is the result of
 * all movements up to a day, so those of the month alone would not add up to it.
 */
const sinceEver = { beginmodifydate: '' }

/** Each question with all the places that answer it. */
const questions: Record<string, Record<string, Place>> = {
  'what was sold': {
    'home and sales board': total('totalmoney', 'kavrens_sale_order_statistics'),
    'statistics by day': rows('totalmoney', 'kavrens_sale_order_statistics_list'),
    'statistics by month': rows('totalmoney', 'kavrens_sale_order_statistics_list', byMonth),
    'chart': rows('totalmoney', 'kavrens_analysis_statistics_list', chart(0)),
    'summary': rows('salemoney', 'kavrens_sale_sum_list'),
    'business tab': total('discountmoney', 'sale_history'),
    'details': total('salediscountmoney', 'sale_detail'),
    'histories': plus(total('discountmoney', 'sale_order_track_all'), minus(total('discountmoney', 'getbill_602'))),
    'bills': plus(openedBills('discountmoney', 'sale_order_track_all'), minus(openedBills('discountmoney', 'getbill_602'))),
    'ranking of goods': rows('totalmoney', 'sale_sta_gid'),
    'ranking of brands': rows('totalmoney', 'sale_brand_gid'),
    'ranking of customers': rows('totalmoney', 'sale_sta_did'),
    'ranking of staff': rows('salemoney', 'sale_sta_cid'),
    'customers on the board': rows('totalmoney', 'kavrens_sale_sta_did'),
    'staff on the board': rows('salediscountmoney', 'kavrens_sale_sta_cidrank_je'),
  },
  'what was sold, with tax': {
    'business tab': total('taxedmoney', 'sale_history'),
    'bills': plus(openedBills('taxedmoney', 'sale_order_track_all'), minus(openedBills('taxedmoney', 'getbill_602'))),
  },
  'what sales come to with the freight that customers bear': {
    'history': total('billmoney', 'sale_order_track_all'),
    'rows of the history': rows('taxedmoney', 'sale_order_track_all', { status: '20' }),
    'bills': openedBills('billmoney', 'sale_order_track_all'),
  },
  'how many sales there were': {
    'home and sales board': total('salecount', 'kavrens_sale_order_statistics'),
    'statistics': rows('salecount', 'kavrens_sale_order_statistics_list', byMonth),
    'business tab': count('sale_history'),
    'histories': plus(count('sale_order_track_all', { status: '20' }), count('getbill_602', { status: '20' })),
    'ranking of goods': total('number', 'sale_sta_gid'),
    'ranking of staff': rows('number', 'kavrens_sale_sta_cidrank_bs'),
  },
  'how many pieces were sold': {
    'business tab': total('qty', 'sale_history'),
    'ranking of goods': rows('qty', 'sale_sta_gid'),
    'ranking of customers': total('qty', 'sale_sta_did'),
  },
  'what was earned': {
    'home and sales board': total('profit', 'kavrens_sale_order_statistics'),
    'sales by day': rows('wstotal', 'kavrens_sale_order_statistics_list'),
    'summary': rows('profit', 'kavrens_sale_sum_list'),
    'chart': rows('profit', 'kavrens_analysis_statistics_list', chart(5)),
    'funds board': total('saleprofit', 'kavrens_analysis_statistics'),
    'profit by day': rows('saleprofit', 'kavrens_analysis_statistics_list'),
    'details': total('profit', 'sale_detail'),
    'ranking of goods': total('profit', 'sale_sta_gid'),
    'ranking of staff': rows('profit', 'kavrens_sale_sta_cidrank_ml'),
  },
  'what customers still have to pay for sales': {
    'funds board': total('wstotal', 'kavrens_payment_and_receipt_statistics'),
    'statistics': rows('wstotal', 'kavrens_payment_and_receipt_statistics_list'),
    'business tab': total('billarap', 'sale_history'),
    'histories': plus(total('jremain', 'sale_order_track_all'), minus(total('jremain', 'getbill_602'))),
    'bills': plus(openedBills('jremain', 'sale_order_track_all'), minus(openedBills('jremain', 'getbill_602'))),
  },
  'what was bought': {
    'purchase board': total('taxedmoney', 'kavrens_buy_order_statistics'),
    'statistics': rows('totalmoney', 'kavrens_buy_order_statistics_list'),
    'chart': rows('totalmoney', 'kavrens_analysis_statistics_list', chart(2)),
    'business tab': total('taxedmoney', 'buy_history'),
    'details': total('taxedmoney', 'buy_detail'),
    'histories': plus(total('taxedmoney', 'buy_order_track'), minus(total('taxedmoney', 'getbill_out'))),
    'bills': plus(openedBills('taxedmoney', 'buy_order_track'), minus(openedBills('taxedmoney', 'getbill_out'))),
    'ranking of goods': rows('totalmoney', 'buy_sta_gid'),
    'ranking of suppliers': rows('totalmoney', 'buy_sta_did'),
    'suppliers on the board': rows('totalmoney', 'kavrens_buy_sta_did_sl'),
  },
  'what still has to be paid for purchases': {
    'purchase board': total('wftotal', 'kavrens_buy_order_statistics'),
    'statistics': rows('yftotal', 'kavrens_buy_order_statistics_list'),
    'business tab': total('billarap', 'buy_history'),
    'histories': plus(total('jremain', 'buy_order_track'), minus(total('jremain', 'getbill_out'))),
  },
  'what money came in': {
    'funds board': total('sktotal', 'kavrens_payment_and_receipt_statistics'),
    'statistics': rows('sktotal', 'kavrens_payment_and_receipt_statistics_list'),
    'chart': rows('sktotal', 'kavrens_analysis_statistics_list', chart(1)),
    'check by bill': total('sktotal', 'arap_skhistory'),
    'check by account': rows('totalmoney', 'arap_return_arbyaccount_app'),
    'ranking of staff': rows('sktotal', 'kavrens_sale_sta_cidrank_hk'),
  },
  'what money went out': {
    'funds board': total('fktotal', 'kavrens_payment_and_receipt_statistics'),
    'statistics': rows('fktotal', 'kavrens_payment_and_receipt_statistics_list'),
    'check by bill': total('fktotal', 'arap_fkhistory'),
    'check by account': rows('totalmoney', 'arap_return_apbyaccount_app'),
  },
  'what the accounts gained': {
    'fund flow': plus(total('totalj', 'finance_foundsflow'), minus(total('totald', 'finance_foundsflow'))),
    'funds board': plus(total('sktotal', 'kavrens_payment_and_receipt_statistics'), minus(total('fktotal', 'kavrens_payment_and_receipt_statistics'))),
  },
  'what was spent': {
    'funds board': total('feemoney', 'kavrens_analysis_statistics'),
    'statistics': rows('feemoney', 'kavrens_analysis_statistics_list'),
    'chart': rows('feemoney', 'kavrens_analysis_statistics_list', chart(4)),
    'costs': rows('taxedmoney', 'kavrens_other_expenses_list'),
    'history, and the fees that sellers bear': plus(total('taxedmoney', 'getbill', { billtype: Cost }), openedBills('afmoney', 'sale_order_track_all')),
  },
  'what went out of the stores': {
    'warehouse board': total('outcount', 'kavrens_stock_in_out_statistics'),
    'statistics': rows('outcount', 'kavrens_stock_in_out_statistics_list'),
    'chart': rows('outcount', 'kavrens_analysis_statistics_list', chart(3)),
    'business tab': total('outqty', 'stock_status_detail'),
  },
  'what came into the stores': {
    'warehouse board': total('incount', 'kavrens_stock_in_out_statistics'),
    'statistics': rows('incount', 'kavrens_stock_in_out_statistics_list'),
    'business tab': total('inqty', 'stock_status_detail'),
  },
  'what customers owe': {
    'receivables': total('artotal', 'arap_arbydealer_bybilldate'),
    'customers': async asking => (await listOf(asking, 'qx.erp.bll.bas.customer.getlist', { showstopstatus: '-1' })).total.artotal,
    'statements': statements('artotal', 'arap_arbydealer_bybilldate', 'did', 'arap_detail_arbydealer_bybilldate'),
    'sale bills': owedOnBills('ar'),
  },
  'what suppliers are owed': {
    'payables': total('aptotal', 'arap_apbydealer_bybilldate'),
    'statements': statements('aptotal', 'arap_apbydealer_bybilldate', 'did', 'arap_detail_apbydealer_bybilldate'),
    'purchase bills': owedOnBills('ap'),
  },
  'what the accounts hold': {
    'fund balance': total('_total', 'finance_cash_bank'),
    'funds board': total('totalbalance', 'kavrens_finance_balance'),
    'statements': statements('total', 'finance_cash_bank', 'aid', 'finance_foundsflow_check'),
  },
  'what lies in the stores': {
    'stock query': total('realqty', 'stock_select'),
    'stock by store': rows('realqty', 'stock_allstatus'),
    'warehouse board': total('realqty', 'kavrens_inventory_balance'),
    'goods for a sale': stockToChoose('searchgoodswithfullinfo'),
    'goods for a stock check': stockToChoose('searchgoodsskuforapp'),
  },
  'what the goods in the stores cost': {
    'stock query': total('costmoney', 'stock_select'),
    'stock by goods': rows('costmoney', 'stock_select'),
    'warehouse board': total('costmoney', 'kavrens_inventory_balance'),
  },
}

/** Questions whose answers agree only for an operator who sees every bill. */
const accounts: typeof questions = {
  'what customers paid or were let off': {
    statements: settled('ar'),
    receipts: plus(total('sktotal', 'arap_skhistory', { billtypes: '604,602,801' }), openedBills('cutoffmoney', 'getskbill')),
  },
  'what suppliers were paid or let off': {
    statements: settled('ap'),
    payments: plus(total('fktotal', 'arap_fkhistory', { billtypes: '504,502,802' }), openedBills('cutoffmoney', 'getfkbill')),
  },
  'what lies in the stores, by what went in and out': {
    'warehouse board': total('realqty', 'kavrens_inventory_balance'),
    'all that went in and out': plus(total('inqty', 'stock_status_detail', sinceEver), minus(total('outqty', 'stock_status_detail', sinceEver))),
  },
  'what the accounts hold, by what they held before': {
    'fund balance': total('_total', 'finance_cash_bank'),
    'what they held, and the fund flow': plus(
      total('_total', 'finance_cash_bank', { endmodifydate: before }), total('totalj', 'finance_foundsflow'), minus(total('totald', 'finance_foundsflow')),
    ),
  },
}

// `as const` keeps the two names as literal types, which lets `operators[sees]` be typed. The
// operator with only their own bills gets just `questions`; those in `accounts` are added for the
// other one.
describe.each([
  ['everything', { ...questions, ...accounts }],
  ['own bills', questions],
] as const)(`${month}, an operator who sees %s`, (sees, asked) => {
  test.each(Object.entries(asked))('gets the same answer everywhere: %s', async (_, places) => {
    // The places are asked at the same time, and the operator is looked up here because
    // `operators` is still empty when the tests are declared.
    const answers = await Promise.all(Object.entries(places).map(async ([place, ask]) => [place, await ask(operators[sees])] as const))
    // The first place serves as the yardstick. That doesn't make it the right one: when a test
    // fails, the error may lie in the first place as well as in those that differ from it.
    const [, answer] = answers[0]!
    // Without this, places that all answer 0 or nothing would agree and the test would prove
    // nothing. It also means that the month must hold business of each kind asked about, for both
    // operators.
    expect(answer).toBeTruthy()
    // Comparing objects keyed by place shows all deviating places by name in one failure. Answers
    // of 120, 120 and 115 are compared with 120 three times, and only the third is reported.
    expect(Object.fromEntries(answers)).toEqual(Object.fromEntries(answers.map(([place]) => [place, answer])))
  })

  // Each entry holds a ranking, the fields of its rows that are sent on as conditions, the list
  // with the bills behind a row, and the field there that must equal the row's `totalmoney`. Sales
  // are compared before tax and purchases with tax, just as `saleFigures` and `buyFigures` fill
  // `totalmoney`.
  test.each([
    ['sale_sta_gid', ['gid'], 'sale_detail', 'discountmoney'],
    ['sale_brand_gid', ['brandid'], 'sale_detail', 'discountmoney'],
    ['sale_sta_did', ['did', 'dnode'], 'sale_history', 'discountmoney'],
    ['sale_sta_cid', ['cid'], 'sale_history', 'discountmoney'],
    ['buy_sta_gid', ['gid', 'gnode'], 'buy_detail', 'taxedmoney'],
    ['buy_sta_did', ['did', 'dnode'], 'buy_detail', 'taxedmoney'],
  ])('finds the bills behind each row of %s, which add up to it', async (pageid, keys, bills, money) => {
    const asking = operators[sees]
    // Returns alone, in one store. `turnover` subtracts returns, so this case also shows whether a
    // ranking and its bills give them the same sign.
    const returns = { billtypes: pageid.startsWith('sale') ? '602' : '502', sid: '1' }
    for (const condition of [{}, { sid: '1' }, returns]) {
      // The first three rows are enough per condition, which makes at most 3 × (1 + 3) = 12 calls
      // of `list` for a ranking.
      for (const row of (await list(asking, pageid, condition)).rows.slice(0, 3)) {
        // The bills are asked for with the ranking's own condition plus the row's keys; without
        // the condition, a row for store 1 would be compared with the bills of all stores. In this
        // block `total` and `count` are results of the list and hide the imported helpers of the
        // same names.
        const { total, count } = await list(asking, bills, { ...condition, ...Object.fromEntries(keys.map(key => [key, row[key]])) })
        expect([total[money], total.qty, count]).toEqual([row.totalmoney, row.qty, row.number])
        // Not all rankings have a profit, so it is compared only where the row has the field.
        if ('profit' in row) expect(total.profit).toBe(row.profit)
      }
    }
  })
})

/** A list of balances before the month, and at its end. */
const atBothEnds = (pageid: string) => Promise.all([before, enddate].map(endmodifydate => list(operators.everything, pageid, { endmodifydate })))

// `side` also builds the field names: "ar" leads to `artotal`, `raisearmoney` and `reducearmoney`.
test.each([
  ['ar', 'arap_arbydealer_bybilldate', 'arap_detail_arbydealer_bybilldate'],
  ['ap', 'arap_apbydealer_bybilldate', 'arap_detail_apbydealer_bybilldate'],
])(`${month}, what was owed before and the movements since add up to what is owed: %s`, async (side, balances, statement) => {
  const [old, owed] = await atBothEnds(balances)
  // Guards the loop below, which would pass without checking anything if the list were empty.
  expect(owed!.rows.length).toBeGreaterThan(5)
  for (const { did, [`${side}total`]: balance } of owed!.rows) {
    const { rows, total } = await list(operators.everything, statement, { did })
    // Rows are matched by `did`, since the two lists need not hold the same dealers. One without a
    // row before the month starts from 0.
    const opening = old!.rows.find(row => row.did === did)?.[`${side}total`] ?? 0
    // A statement begins with a row for the opening balance and ends with the closing one.
    expect([rows[0], rows.at(-1)].map(row => row![`${side}total`])).toEqual([opening, balance])
    // With 500 owed before, 300 added and 200 taken off, 600 must be left. `toBe` wants the exact
    // number, so the amounts go through `sumMoney`: plain addition of fractions can drift, as 0.1
    // + 0.2 does.
    expect(sumMoney([opening, total[`raise${side}money`], -total[`reduce${side}money`]])).toBe(balance)
  }
})

test(`${month}, what the accounts held before and the movements since add up to what they hold`, async () => {
  const [[old, held], flow] = await Promise.all([atBothEnds('finance_cash_bank'), list(operators.everything, 'finance_foundsflow')])
  // Old and new balances are paired by position, not by `aid`. `cashAndBank` keeps the order of
  // the company's accounts, so this holds as long as both days list the same accounts; a deleted
  // account that holds money on only one of them would shift the rest.
  for (const [at, { aid, _total }] of held!.rows.entries()) {
    const { rows, total } = await list(operators.everything, 'finance_foundsflow_check', { aid })
    // Here the totals must give the whole balance, not just the month's change, so they include
    // the opening balance: 1000 held before, 300 in and 200 out must come to 1100. In the
    // statements of dealers above, the opening is added separately.
    expect([rows[0]!.total, rows.at(-1)!.total, sumMoney([total.totalj, -total.totald])]).toEqual([old!.rows[at]!._total, _total, _total])
    // The opening row is no movement, hence the 1 less. The other rows must be as many as this
    // account has in the flow of all accounts.
    expect(rows.length - 1).toBe(flow.rows.filter(row => row.aid === aid).length)
  }
})
