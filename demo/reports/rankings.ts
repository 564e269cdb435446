import { HIDDEN } from '../kinds/kind'
import { pageOf, type ListQuery } from '../listing'
import { text, type Call, type Fields } from '../method'
import { toMoney } from '../money'
import { postedBetween } from '../records/bills'
import type { Company } from '../records/company'
import { moneyIn, receiptTypes } from '../records/funds'
import { stockWorth } from '../records/ledger'
import { seesCost } from '../records/staff'
import { buyTypes, grouped, saleTypes, tradedLines, turnover, type Traded } from '../records/turnover'
import { inPeriod, sums, type Report, type Reports } from './report'

const billsOf = ({ company }: Call, { condition }: ListQuery, billtypes: number[]) =>
  postedBetween(company, billtypes, text(condition.begindate), text(condition.enddate))

/** As sales count: without tax, and with what was earned on them. */
function saleFields(call: Call, lines: Traded[]) {
  const { number, qty, money, profit } = turnover(lines)
  return { number, qty, totalmoney: money, salediscountmoney: money, profit: seesCost(call.company, call.operator) ? profit : HIDDEN }
}

/** As purchases count: with tax. */
function buyFields(_: Call, lines: Traded[]) {
  const { number, qty, taxedmoney } = turnover(lines)
  return { number, qty, totalmoney: taxedmoney }
}

const goodsFields = ({ goods }: Company, gid: number) => {
  const row = goods.find((row) => row.gid === gid)
  return { gid, gfullname: row?.fullname ?? '', ufullname: row?.units[0]?.ufullname ?? '' }
}

const dealerFields = ({ dealers }: Company, did: number) =>
  ({ did, dfullname: dealers.find((row) => row.did === did)?.fullname ?? '' })

const sides = {
  sale: { billtypes: saleTypes, fields: saleFields },
  buy: { billtypes: buyTypes, fields: buyFields },
}

export function byGoods(call: Call, query: ListQuery, side: keyof typeof sides) {
  const { billtypes, fields } = sides[side]
  return [...grouped(tradedLines(billsOf(call, query, billtypes)), ({ line }) => line.gid)]
    .map(([gid, lines]) => ({ ...goodsFields(call.company, gid), ...fields(call, lines) }))
}

export function byDealer(call: Call, query: ListQuery, side: keyof typeof sides) {
  const { billtypes, fields } = sides[side]
  return [...grouped(tradedLines(billsOf(call, query, billtypes)), ({ bill }) => bill.header.did)]
    .map(([did, lines]) => ({ ...dealerFields(call.company, did), ...fields(call, lines) }))
}

/** What each clerk sold, and what came in on the bills that he handled. */
export function byClerk(call: Call, query: ListQuery) {
  return [...grouped(billsOf(call, query, receiptTypes), ({ header }) => header.cid)].map(([cid, bills]) => ({
    cid, cfullname: call.company.staff.find((row) => row.cid === cid)?.fullname ?? '',
    ...saleFields(call, tradedLines(bills)), sktotal: moneyIn(bills),
  }))
}

/** Highest first by this figure, unless the query says otherwise. */
function ranking(power: number, field: string, rowsOf: (call: Call, query: ListQuery) => Fields[]): Report {
  return {
    powers: [power],
    run(call, query) {
      const orders = text(query.paging.orders).trim() || `${field} desc`
      const rows = rowsOf(call, query)
      return {
        ...pageOf(rows, { ...query, paging: { ...query.paging, orders } }),
        sumdatasource: sums(rows, ['totalmoney'], ['qty']),
      }
    },
  }
}

const clerks = (field: string) => ranking(2013, field, byClerk)
const suppliers = (field: string) => ranking(2112, field, (call, query) => byDealer(call, query, 'buy'))

export const rankingReports: Reports = {
  sale_sta_gid: ranking(2010, 'totalmoney', (call, query) => byGoods(call, query, 'sale')),
  buy_sta_gid: ranking(2111, 'totalmoney', (call, query) => byGoods(call, query, 'buy')),
  kavrens_buy_sta_did_je: suppliers('totalmoney'),
  kavrens_buy_sta_did_sl: suppliers('qty'),
  kavrens_sale_sta_cidrank_je: clerks('salediscountmoney'),
  kavrens_sale_sta_cidrank_ml: clerks('profit'),
  kavrens_sale_sta_cidrank_bs: clerks('number'),
  kavrens_sale_sta_cidrank_hk: clerks('sktotal'),

  /** With how many customers bought, what each spent, and how many are new. */
  kavrens_sale_sta_did: {
    powers: [2012],
    run(call, query) {
      const rows = byDealer(call, query, 'sale')
      const { begindate, enddate } = query.condition
      const added = call.company.dealers.filter((row) => row.groupid === 1 && !row.isparent && !row.flag
        && inPeriod(row.createtime.slice(0, 10), begindate, enddate))
      const { totalmoney } = sums(rows, ['totalmoney'])
      return {
        ...pageOf(rows.sort((one, other) => other.totalmoney - one.totalmoney), query),
        sumdatasource: {
          dealernumber: rows.length, dealderprice: rows.length ? toMoney(totalmoney / rows.length) : 0, adddeadlernumber: added.length,
        },
      }
    },
  },

  kavrens_inventory_balance: {
    powers: [2501],
    run(call, query) {
      const { company, operator } = call
      const rows = stockWorth(company).map(({ gid, ...worth }) => ({ ...goodsFields(company, gid), ...worth }))
      const totals = { goodscount: rows.length, ...sums(rows, ['costmoney'], ['realqty']) }
      const seen = <Row extends object>(row: Row) => seesCost(company, operator) ? row : { ...row, costmoney: HIDDEN }
      return { ...pageOf(rows.map(seen), query), sumdatasource: seen(totals) }
    },
  },
}
