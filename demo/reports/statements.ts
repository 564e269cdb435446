import { arrearsMoved, balances } from '../books/arrears'
import { inPeriod } from '../conditions'
import { text } from '../fields'
import { pageOf } from '../listing'
import { cents, sumMoney, yuan } from '../money'
import { billKinds, isPosted, isSettlement, type Bill } from '../records/bills'
import type { Company } from '../records/company'
import { aboutBill } from './billrows'
import { dayBefore, newestFirst, type Report, type Reports } from './report'

/** What a bill adds to the money owed, and what is paid on it or by it, in cents; returns and refunds are negative. */
function amounts(bill: Bill) {
  const raised = isSettlement(bill) ? 0 : cents(bill.header.billmoney) * billKinds[bill.billtype]!.arrears
  return { raised, settled: raised - arrearsMoved(bill) }
}

/** The bills of one dealer in a period, oldest first, with what was owed before the period and after each bill. */
export function dealerStatement(company: Company, side: 'ar' | 'ap', did: number, begin: unknown, end: unknown) {
  const opening = balances(company, dayBefore(begin)).get(did) ?? 0
  let owed = cents(opening)
  const rows = company.bills
    .filter(bill => bill.header.did === did && isPosted(bill) && billKinds[bill.billtype]!.arrears && inPeriod(bill.header.billdate, begin, end))
    .map(bill => ({ bill, billdate: bill.header.billdate, billid: bill.header.billid })).sort(newestFirst).reverse()
    .map(({ bill }) => {
      const { raised, settled } = amounts(bill)
      owed += raised - settled
      return {
        ...aboutBill(bill),
        [`raise${side}money`]: yuan(raised), [`reduce${side}money`]: yuan(settled), [`${side}total`]: yuan(owed),
      }
    })
  const sum = (field: string) => sumMoney(rows.map(row => Number(row[field as keyof typeof row])))
  return {
    opening: { billid: 0, billtype: 0, billcode: '', billname: '期初余额', billdate: text(begin), [`${side}money`]: opening, [`${side}total`]: opening },
    rows,
    sumdatasource: { [`raise${side}money`]: sum(`raise${side}money`), [`reduce${side}money`]: sum(`reduce${side}money`) },
  }
}

/** Each page of a statement begins with a row for what was owed before the period, which `rowcount` doesn't count. */
const statement = (side: 'ar' | 'ap', power: number): Report => ({
  powers: [power],
  run({ company }, query) {
    const { did, beginmodifydate, endmodifydate } = query.condition
    const { opening, rows, sumdatasource } = dealerStatement(company, side, Number(did), beginmodifydate, endmodifydate)
    const { datasource, rowcount } = pageOf(rows, query)
    return { datasource: [opening, ...datasource], rowcount, sumdatasource }
  },
})

export const statementReports: Reports = {
  arap_detail_arbydealer_bybilldate: statement('ar', 2204),
  arap_detail_apbydealer_bybilldate: statement('ap', 2231),
}
