/*
 * Ranks products, brands, dealers and clerks by what was traded on the wanted bills. Lines or
 * bills are grouped by a key, groups whose words miss the keywords drop out, and one figure
 * function then runs per group for the rows and once more over everything that is left for the
 * totals. `ranking` turns such a result into a report by adding a power, a default order and
 * paging. The totals are worked out before paging, so they don't depend on the page.
 */
import { moneyIn, receiptTypes } from '../books/funds'
import { buyTypes, grouped, saleTypes, tradedLines, turnover, type Traded } from '../books/turnover'
import { inPeriod, matches } from '../conditions'
import { text, type Fields } from '../fields'
import { pageOf, type ListQuery } from '../listing'
import { HIDDEN, type Call } from '../method'
import { toMoney } from '../money'
import type { Bill } from '../records/bills'
import { seesCost } from '../records/staff'
import type { Report, Reports } from './report'
import { subjects } from './subjects'
import { wantedBills, wantedTrade } from './wanted'

/** The figures of sales, with money before tax. */
function saleFields(call: Call, lines: Traded[]) {
  const { number, qty, money, profit } = turnover(lines)
  // `totalmoney` and `salediscountmoney` hold the same amount under two names. Profit is replaced
  // here, before any ordering, so a ranking by `profit` can't give away through its order what the
  // operator may not see.
  return { number, qty, totalmoney: money, salediscountmoney: money, profit: seesCost(call.company, call.operator) ? profit : HIDDEN }
}

/** The figures of purchases, with money after tax. */
function buyFields(_: Call, lines: Traded[]) {
  // The unused first parameter keeps the signature equal to that of `saleFields`, so `byTrade` can
  // call either through `sides`.
  const { number, qty, taxedmoney } = turnover(lines)
  return { number, qty, totalmoney: taxedmoney }
}

const sides = {
  sale: { billtypes: saleTypes, fields: saleFields },
  buy: { billtypes: buyTypes, fields: buyFields },
}

interface Ranked {
  rows: Fields[]
  /** The figures over all rows. A bill that is part of several rows counts once. */
  totals: Fields
}

/**
 * The first call fixes the side and the subject; the function it returns runs per request, because
 * the subject has to be built from the company of that call.
 */
const byTrade = (side: keyof typeof sides, by: keyof typeof subjects) => (call: Call, query: ListQuery): Ranked => {
  const { billtypes, fields } = sides[side]
  const subject = subjects[by](call.company)
  const groups = [...grouped(wantedTrade(call, query, billtypes), subject.keyOf)].filter(([key]) => matches(query.condition.keywords, subject.words(key)))
  // The totals run over the flattened lines instead of adding up the rows: a bill with two
  // products shows as 1 in both rows, yet must add 1 here and not 2.
  return {
    rows: groups.map(([key, lines]) => ({ ...subject.fields(key), ...fields(call, lines) })),
    totals: fields(call, groups.flatMap(([, lines]) => lines)),
  }
}

/** What each clerk sold, and the money that came in on the bills that they handled. */
function byClerk(call: Call, query: ListQuery): Ranked {
  // A clerk id that is not among the staff gets an empty name instead of failing.
  const nameOf = (cid: number) => call.company.staff.find(row => row.cid === cid)?.fullname ?? ''
  // Whole bills are grouped here, not lines, because `moneyIn` works on bills; `fields` takes the
  // traded lines out of them afterwards.
  const groups = [...grouped(wantedBills(call, query, receiptTypes), ({ header }) => header.cid)]
    .filter(([cid]) => matches(query.condition.keywords, [nameOf(cid)]))
  const fields = (bills: Bill[]) => {
    const sold = saleFields(call, tradedLines(bills))
    const received = moneyIn(bills)
    return { ...sold, salemoney: sold.totalmoney, sktotal: received, yjtotal: received }
  }
  return {
    rows: groups.map(([cid, bills]) => ({ cid, cfullname: nameOf(cid), ...fields(bills) })),
    totals: fields(groups.flatMap(([, bills]) => bills)),
  }
}

/** Rows with the highest figure in `field` come first, unless the query asks for another order. */
function ranking(power: number, field: string, ranked: (call: Call, query: ListQuery) => Ranked): Report {
  return {
    powers: [power],
    run(call, query) {
      // Orders that are blank after trimming count as none, so with the field `qty` they become
      // "qty desc".
      const orders = text(query.paging.orders).trim() || `${field} desc`
      const { rows, totals } = ranked(call, query)
      // The orders go into a copy, which leaves the caller's query as it was.
      return { ...pageOf(rows, { ...query, paging: { ...query.paging, orders } }), sumdatasource: totals }
    },
  }
}

const clerks = (field: string) => ranking(2013, field, byClerk)
const suppliers = (field: string) => ranking(2112, field, byTrade('buy', 'dealer'))
const customers = byTrade('sale', 'dealer')

export const rankingReports: Reports = {
  sale_sta_gid: ranking(2010, 'totalmoney', byTrade('sale', 'goods')),
  sale_brand_gid: ranking(2010, 'totalmoney', byTrade('sale', 'brand')),
  sale_sta_did: ranking(2012, 'totalmoney', customers),
  sale_sta_cid: clerks('salemoney'),
  buy_sta_gid: ranking(2111, 'totalmoney', byTrade('buy', 'goods')),
  buy_sta_did: suppliers('totalmoney'),
  kavrens_buy_sta_did_je: suppliers('totalmoney'),
  kavrens_buy_sta_did_sl: suppliers('qty'),
  kavrens_sale_sta_cidrank_je: clerks('salediscountmoney'),
  kavrens_sale_sta_cidrank_ml: clerks('profit'),
  kavrens_sale_sta_cidrank_bs: clerks('number'),
  kavrens_sale_sta_cidrank_hk: clerks('sktotal'),

  /** The totals are how many customers bought, what each spent on average, and how many customers are new. */
  kavrens_sale_sta_did: {
    powers: [2012],
    // This report calls `customers` without `ranking`, because it replaces the totals. Its order
    // is fixed, whatever the query asks for.
    run(call, query) {
      const { rows, totals } = customers(call, query)
      const { begindate, enddate } = query.condition
      // New customers are counted from the dealer records by their day of creation. Keywords and
      // the other conditions don't narrow this count.
      const added = call.company.dealers.filter(row => row.groupid === 1 && !row.isparent && !row.flag
        && inPeriod(row.createtime.slice(0, 10), begindate, enddate))
      // A total of 1000 over 4 customers gives an average of 250; without rows the average is 0,
      // which avoids dividing by zero.
      return {
        ...pageOf(rows, { ...query, paging: { ...query.paging, orders: 'totalmoney desc' } }),
        sumdatasource: {
          dealernumber: rows.length, dealderprice: rows.length ? toMoney(Number(totals.totalmoney) / rows.length) : 0, adddeadlernumber: added.length,
        },
      }
    },
  },
}
