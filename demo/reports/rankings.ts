import { moneyIn, receiptTypes } from '../books/funds'
import { stockWorth } from '../books/ledger'
import { buyTypes, grouped, saleTypes, tradedLines, turnover, type Traded } from '../books/turnover'
import { inPeriod, matches } from '../conditions'
import { text, type Fields } from '../fields'
import { pageOf, type ListQuery } from '../listing'
import { HIDDEN, type Call } from '../method'
import { toMoney } from '../money'
import type { Bill } from '../records/bills'
import type { Company } from '../records/company'
import { seesCost } from '../records/staff'
import { sums, type Report, type Reports } from './report'
import { wantedBills, wantedTrade } from './wanted'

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

const sides = {
  sale: { billtypes: saleTypes, fields: saleFields },
  buy: { billtypes: buyTypes, fields: buyFields },
}

/** By what the rows of a ranking are told apart. */
interface Subject {
  keyOf(traded: Traded): number
  fields(key: number): Fields
  /** The texts by which a row is found. */
  words(key: number): unknown[]
}

const goodsFields = ({ goods }: Company, gid: number) => {
  const row = goods.find((row) => row.gid === gid)
  return { gid, gnode: row?.tnode ?? '', gfullname: row?.fullname ?? '', ufullname: row?.units[0]?.ufullname ?? '' }
}

const brandName = ({ brands }: Company, id = 0) => brands.find(({ brandid }) => brandid === id)?.fullname ?? '无品牌'

const subjects = {
  goods: (company: Company): Subject => ({
    keyOf: ({ line }) => line.gid,
    fields: (gid) => goodsFields(company, gid),
    words: (gid) => company.goods.filter((row) => row.gid === gid).flatMap(({ fullname, code, brandid }) => [fullname, code, brandName(company, brandid)]),
  }),
  brand(company: Company): Subject {
    const brandOf = new Map(company.goods.map(({ gid, brandid }) => [gid, brandid]))
    return {
      keyOf: ({ line }) => brandOf.get(line.gid) ?? 0,
      fields: (brandid) => ({ brandid, brandfullname: brandName(company, brandid) }),
      words: (brandid) => [brandName(company, brandid)],
    }
  },
  dealer({ dealers }: Company): Subject {
    const dealer = (did: number) => dealers.find((row) => row.did === did)
    return {
      keyOf: ({ bill }) => bill.header.did,
      fields: (did) => ({ did, dnode: dealer(did)?.tnode ?? '', dfullname: dealer(did)?.fullname ?? '' }),
      words: (did) => [dealer(did)?.fullname, ...dealer(did)?.contacts.flatMap(({ name, mobile, tel }) => [name, mobile, tel]) ?? []],
    }
  },
}

interface Ranked {
  rows: Fields[]
  /** Over all rows. A bill that counts for several of them counts once. */
  totals: Fields
}

const byTrade = (side: keyof typeof sides, by: keyof typeof subjects) => (call: Call, query: ListQuery): Ranked => {
  const { billtypes, fields } = sides[side]
  const subject = subjects[by](call.company)
  const groups = [...grouped(wantedTrade(call, query, billtypes), subject.keyOf)].filter(([key]) => matches(query.condition.keywords, subject.words(key)))
  return {
    rows: groups.map(([key, lines]) => ({ ...subject.fields(key), ...fields(call, lines) })),
    totals: fields(call, groups.flatMap(([, lines]) => lines)),
  }
}

/** What each clerk sold, and what came in on the bills that he handled. */
function byClerk(call: Call, query: ListQuery): Ranked {
  const nameOf = (cid: number) => call.company.staff.find((row) => row.cid === cid)?.fullname ?? ''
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

/** Highest first by this figure, unless the query says otherwise. */
function ranking(power: number, field: string, ranked: (call: Call, query: ListQuery) => Ranked): Report {
  return {
    powers: [power],
    run(call, query) {
      const orders = text(query.paging.orders).trim() || `${field} desc`
      const { rows, totals } = ranked(call, query)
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

  /** With how many customers bought, what each spent, and how many are new. */
  kavrens_sale_sta_did: {
    powers: [2012],
    run(call, query) {
      const { rows, totals } = customers(call, query)
      const { begindate, enddate } = query.condition
      const added = call.company.dealers.filter((row) => row.groupid === 1 && !row.isparent && !row.flag
        && inPeriod(row.createtime.slice(0, 10), begindate, enddate))
      return {
        ...pageOf(rows, { ...query, paging: { ...query.paging, orders: 'totalmoney desc' } }),
        sumdatasource: {
          dealernumber: rows.length, dealderprice: rows.length ? toMoney(Number(totals.totalmoney) / rows.length) : 0, adddeadlernumber: added.length,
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
