/*
 * Lists bills by type and adds up their money. billList turns a set of bill types and a few
 * switches into a report: it picks the bills that meet the query, cuts them down to the wanted
 * goods if asked, makes rows of them, and only then filters by payment and delivery progress,
 * which it reads from the rows. Totals cover all rows that pass, not just the page returned.
 */
import { HIDDEN } from '../kinds/kind'
import { matches, pageOf } from '../listing'
import { needView, text } from '../method'
import { sumMoney } from '../money'
import {
  Cost, Delivery, GoodsReceipt, Income, isGoodsBill, isPosted, Payment, Purchase, PurchaseReturn, Receipt, Sale,
  SaleReturn, StockCheck, Transfer, Waiting, type Bill, type GoodsLine,
} from '../records/bills'
import { seesCost } from '../records/staff'
import { billRows } from './billrows'
import { hasCode, hasId, hasNode, inPeriod, newestFirst, sums, type Report, type Reports } from './report'
import { wantedBill, wantedLine } from './wanted'

/** What can be found by typing: who, which number, what for and through which account. */
const words = ({ header, body0, billtype }: Bill) => [
  header.dfullname, header.contactor, header.phone, header.billcode, header.remark, header.afullname1, header.afullname2,
  ...body0.datasource.flatMap((line) => 'afullname' in line ? line.afullname
    : billtype === Transfer || billtype === StockCheck ? [(line as GoodsLine).gfullname, (line as GoodsLine).gcode] : []),
]

interface BillList {
  /**
   * Without this, the bill types themselves serve as the power codes.
   */
  powers?: number[]
  /** Posted bills only, returns against the others. */
  business?: boolean
  /** Orders of the online shop that wait for an answer. */
  waiting?: boolean
  /** Only what was traded of the goods asked for counts. */
  goods?: boolean
}

/** The bill as if only these lines stood on it. */
function narrowed(bill: Bill, wanted: (line: GoodsLine) => boolean): Bill[] {
  if (!isGoodsBill(bill)) return [bill]
  const lines = bill.body0.datasource.filter(wanted)
  // With every line wanted the bill keeps its own header, whose billmoney may include a carrier
  // fee; the sums below are of the lines alone. A bill without any lines also ends here.
  if (lines.length === bill.body0.datasource.length) return [bill]
  if (!lines.length) return []
  const sum = (field: 'taxedmoney' | 'discountmoney') => sumMoney(lines.map((line) => line[field]))
  // Example: lines of 100 and 40 with only the first wanted give a taxedmoney and billmoney of
  // 100. The header is a copy, so the company's bill stays as it was.
  const header = { ...bill.header, taxedmoney: sum('taxedmoney'), billmoney: sum('taxedmoney'), discountmoney: sum('discountmoney') }
  return [{ ...bill, header, body0: { datasource: lines } }]
}

function billList(billtypes: number[], { powers = billtypes, business = false, waiting = false, goods = false }: BillList = {}): Report {
  return {
    powers,
    run(call, query) {
      const { company } = call
      const { condition } = query
      const fits = wantedBill(call, condition)
      const accountNodes = new Map(company.accounts.map(({ aid, tnode }) => [aid, tnode]))
      const bills = company.bills.filter((bill) => {
        const { header, billtype } = bill
        // Waiting bills appear only in a list that asks for them, and such a list holds nothing
        // else. A given billid replaces the period, so the bill is found whatever its date.
        // Business lists go by isPosted and ignore the status condition, and the billtypes
        // condition matters only where a list mixes types.
        return billtypes.includes(billtype) && fits(bill) && (header.status === Waiting) === waiting
          && (text(condition.billid) ? hasId(condition.billid, header.billid) : inPeriod(header.billdate, condition.begindate, condition.enddate))
          && (business ? isPosted(bill) : hasCode(condition.status, header.status))
          && (billtypes.length === 1 || hasCode(condition.billtypes, billtype))
          && hasId(condition.soutid, header.soutid) && hasId(condition.sinid, header.sinid)
          && hasId(condition.accid, header.aid1, header.aid2)
          && [header.aid1, header.aid2].some((aid) => hasNode(condition.acctnode, accountNodes.get(aid)))
          && matches(condition.keywords, words(bill))
      })
      const wanted = wantedLine(call, condition)
      const rows = billRows(call, goods ? bills.flatMap((bill) => narrowed(bill, wanted)) : bills, business)
        .filter((row) => hasCode(condition.ifsettled, Number(row.ifsettled)) && hasCode(condition.postedstatus, Number(row.ifposted)))
        .sort(newestFirst)
      // Profit is taken out of the totals, so that an operator who may not see costs gets HIDDEN
      // in its place.
      const { profit, ...totals } = sums(rows, ['taxedmoney', 'billmoney', 'discountmoney', 'salediscountmoney', 'billarap', 'jremain', 'profit'], ['qty'])
      return { ...pageOf(rows, query), sumdatasource: { ...totals, profit: seesCost(company, call.operator) ? profit : HIDDEN } }
    },
  }
}

export const billReports: Reports = {
  sale_history: billList([Sale, SaleReturn], { powers: [22250, 2002], business: true }),
  buy_history: billList([Purchase, PurchaseReturn], { powers: [21240], business: true }),
  sale_detail: billList([Sale, SaleReturn], { powers: [22250, 2002], business: true, goods: true }),
  buy_detail: billList([Purchase, PurchaseReturn], { powers: [21240], business: true, goods: true }),
  kavrens_other_expenses_list: billList([Cost], { powers: [9001, Cost], business: true }),
  sale_order_track_all: billList([Sale]),
  sale_order_track_mall: billList([Sale], { powers: [2721], waiting: true }),
  buy_order_track: billList([Purchase]),
  getbill_601: billList([Delivery]),
  getbill_602: billList([SaleReturn]),
  getbill_501: billList([GoodsReceipt]),
  getbill_out: billList([PurchaseReturn]),
  getbill_samemove: billList([Transfer]),
  getbill_in: billList([StockCheck]),
  getskbill: billList([Receipt]),
  getfkbill: billList([Payment]),
  /** Cost and income bills share this id and are told apart by their type. */
  getbill: {
    // The power needed depends on the query, so the type is settled first, anything but Income
    // counting as Cost, and needView then checks it. That call must stay, because running
    // billList's report directly does not check its powers.
    run(call, query) {
      const billtype = Number(query.condition.billtype) === Income ? Income : Cost
      needView(call, billtype)
      return billList([billtype]).run(call, query)
    },
  },
}
