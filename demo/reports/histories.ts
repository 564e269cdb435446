import { costOf } from '../books/funds'
import { hasCode, hasId, hasNode, inPeriod, matches } from '../conditions'
import { text } from '../fields'
import { pageOf } from '../listing'
import { needView } from '../method'
import { sumQty } from '../money'
import {
  Cost, CustomerPayment, Delivery, GoodsReceipt, Income, isGoodsBill, Posted, Purchase, PurchaseReturn, Sale, SaleReturn, StockCheck,
  SupplierPayment, Transfer, Waiting, type Bill,
} from '../records/bills'
import { seenBills } from '../records/staff'
import { billRows, billWords, hasProgress } from './billrows'
import { newestFirst, sums, type Report, type Reports } from './report'
import { wantedBill } from './wanted'

/** The figures as they stand on the bill: quantities in the units of its lines, and money with the fees that the customer bears. */
function figures(bill: Bill) {
  const { billmoney, discountmoney } = bill.header
  const [qty, taxedmoney] = isGoodsBill(bill)
    ? [sumQty(bill.body0.datasource.map(({ mqty }) => mqty)), billmoney]
    : [0, bill.header.taxedmoney]
  return { qty, inqty: qty, outqty: qty, taxedmoney, billmoney, discountmoney }
}

/**
 * The bills of one type, drafts and deleted ones included. Only posted bills count in the totals, unless the query leaves
 * them out. With `costs`, sales whose fees the company bears are listed, too, each with these fees as its money.
 */
function history(billtype: number, { powers = [billtype], waiting = false, costs = false } = {}): Report {
  return {
    powers,
    run(call, query) {
      const { company } = call
      const { condition } = query
      const fits = wantedBill(call, condition)
      const accountNodes = new Map(company.accounts.map(({ aid, tnode }) => [aid, tnode]))
      const bills = seenBills(call).filter((bill) => {
        const { header } = bill
        const isListed = bill.billtype === billtype || costs && bill.billtype === Sale && costOf(bill) !== 0
        return isListed && fits(bill) && (header.status === Waiting) === waiting
          && (text(condition.billid) ? hasId(condition.billid, header.billid) : inPeriod(header.billdate, condition.begindate, condition.enddate))
          && hasCode(condition.status, header.status)
          && hasId(condition.soutid, header.soutid) && hasId(condition.sinid, header.sinid)
          && hasId(condition.accid, header.aid1, header.aid2)
          && [header.aid1, header.aid2].some(aid => hasNode(condition.acctnode, accountNodes.get(aid)))
          && matches(condition.keywords, billWords(bill))
      })
      const rows = billRows(company, bills).map((row, at) => ({ ...row, ...figures(bills[at]!), ...costs && { taxedmoney: costOf(bills[at]!) } }))
        .filter(hasProgress(condition)).sort(newestFirst)
      const counted = waiting || !hasCode(condition.status, Posted) ? rows : rows.filter(({ status }) => status === Posted)
      return { ...pageOf(rows, query), sumdatasource: sums(counted, ['taxedmoney', 'billmoney', 'discountmoney', 'jremain'], ['qty']) }
    },
  }
}

export const historyReports: Reports = {
  sale_order_track_all: history(Sale),
  /** Orders of the online shop that wait for an answer. */
  sale_order_track_mall: history(Sale, { powers: [2721], waiting: true }),
  buy_order_track: history(Purchase),
  getbill_601: history(Delivery),
  getbill_602: history(SaleReturn),
  getbill_501: history(GoodsReceipt),
  getbill_out: history(PurchaseReturn),
  getbill_samemove: history(Transfer),
  getbill_in: history(StockCheck),
  getskbill: history(CustomerPayment),
  getfkbill: history(SupplierPayment),
  /** Cost and income bills share this id and are told apart by their type. */
  getbill: {
    run(call, query) {
      const billtype = Number(query.condition.billtype) === Income ? Income : Cost
      needView(call, billtype)
      return history(billtype).run(call, query)
    },
  },
  /** The costs behind the profit of a period. */
  kavrens_other_expenses_list: {
    powers: [9001, Cost],
    run: (call, query) => history(Cost, { costs: true }).run(call, { ...query, condition: { ...query.condition, status: Posted } }),
  },
}
