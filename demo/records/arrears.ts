import { cents, yuan } from '../money'
import {
  isPosted, isSettlement, Payment, Purchase, PurchaseReturn, Receipt, Sale, SaleReturn, type Bill, type BillHeader,
} from './bills'
import type { Company } from './company'

/** How a bill moves what is owed: returns take it back. */
const signs: Record<number, number> = { [Sale]: 1, [SaleReturn]: -1, [Purchase]: 1, [PurchaseReturn]: -1 }

const unpaidAtOnce = ({ billmoney, money1, money2, money3 }: BillHeader) =>
  cents(billmoney) - cents(money1) - cents(money2) - cents(money3)

/** What each customer owes the company, and the company each supplier, by dealer id. */
export function balances({ dealers, bills }: Company): Map<number, number> {
  const owed = new Map(dealers.map((dealer) => [dealer.did, cents(dealer.arini) + cents(dealer.apini)]))
  for (const { billtype, header } of bills.filter(isPosted)) {
    const moved = billtype === Receipt || billtype === Payment
      ? -cents(header.totalmoney) - cents(header.cutoffmoney)
      : (signs[billtype] ?? 0) * unpaidAtOnce(header)
    if (moved) owed.set(header.did, (owed.get(header.did) ?? 0) + moved)
  }
  return new Map([...owed].map(([did, money]) => [did, yuan(money)]))
}

/** A dealer's posted bills that are not settled yet, oldest first, with what is still open on each. */
export function openBills({ bills }: Company, did: number): { bill: Bill, jremain: number }[] {
  const own = bills.filter((bill) => bill.header.did === did && isPosted(bill))
  const settled = new Map<number, number>()
  for (const bill of own.filter(isSettlement)) {
    for (const line of bill.body0.datasource) {
      const money = Math.abs(cents(line.totalmoney) + cents(line.cutofftotal))
      settled.set(line.frombillid, (settled.get(line.frombillid) ?? 0) + money)
    }
  }
  return own
    .filter((bill) => signs[bill.billtype])
    .map((bill) => ({ bill, jremain: yuan(unpaidAtOnce(bill.header) - (settled.get(bill.header.billid) ?? 0)) }))
    .filter(({ jremain }) => jremain !== 0)
}
