import { cents, yuan } from '../money'
import { billKinds, isGoodsBill, isPosted, isSettlement, type Bill } from '../records/bills'
import type { Company } from '../records/company'
import { paidOn } from './funds'

/** What is still to be paid after the payments on the bill itself, in cents. */
const leftOpen = (bill: Bill) =>
  paidOn(bill).reduce((open, { money }) => open - Math.abs(money), cents(bill.header.billmoney))

/** By how much a bill raises or (below 0) lowers what the customer owes or the supplier is owed, in cents. */
export function arrearsMoved(bill: Bill) {
  const { header, billtype } = bill
  if (!isPosted(bill)) return 0
  const money = isSettlement(bill)
    ? cents(header.totalmoney) + cents(header.cutoffmoney)
    : leftOpen(bill)
  return money * (billKinds[billtype]!.arrears || 0)
}

/** What each customer owes and each supplier is owed, by dealer id: now or, with `day`, at the end of that day. */
export function balances({ dealers, bills }: Pick<Company, 'dealers' | 'bills'>, day = ''): Map<number, number> {
  const owed = new Map(dealers.map(dealer => [dealer.did, cents(dealer.arini) + cents(dealer.apini)]))
  for (const bill of bills) {
    const moved = day && bill.header.billdate > day ? 0 : arrearsMoved(bill)
    if (moved) owed.set(bill.header.did, (owed.get(bill.header.did) ?? 0) + moved)
  }
  return new Map([...owed].map(([did, money]) => [did, yuan(money)]))
}

interface Settlement {
  /** The money still open; above 0 for returns, too. */
  jremain: number
  /** The money settled so far. */
  jtotal: number
  /** 0 open, 1 partly settled, 2 settled in full. */
  ifsettled: 0 | 1 | 2
}

/** How much of each bill is settled: by money paid on the bill itself, and by later receipts and payments. */
export class Settlements {
  private readonly settled = new Map<number, number>()

  constructor({ bills }: Pick<Company, 'bills'>) {
    for (const bill of bills) this.post(bill)
  }

  post(bill: Bill) {
    if (!isPosted(bill) || !isSettlement(bill)) return
    for (const { frombillid, frombilltype, totalmoney, cutofftotal } of bill.body0.datasource) {
      const money = (cents(totalmoney) + cents(cutofftotal)) * (billKinds[frombilltype]?.arrears ?? 1)
      this.settled.set(frombillid, (this.settled.get(frombillid) ?? 0) + money)
    }
  }

  /** The money of a bill that receipts and payments have settled, in cents. */
  byLines = (billid: number) => this.settled.get(billid) ?? 0

  of(bill: Bill): Settlement {
    const { header } = bill
    if (!isGoodsBill(bill) || !billKinds[bill.billtype]!.arrears || !isPosted(bill)) return { jremain: 0, jtotal: 0, ifsettled: 0 }
    const whole = cents(header.billmoney)
    const open = leftOpen(bill) - this.byLines(header.billid)
    return { jremain: yuan(open), jtotal: yuan(whole - open), ifsettled: !open ? 2 : open === whole ? 0 : 1 }
  }
}

/** The fields of a receipt's or payment's line that come from the bill that it settles. */
const settlementOf = ({ billtype, header: { billid, billcode, billmoney, orderbillid, orderbilltype, orderbillcode } }: Bill, jremain: number) =>
  ({ frombillid: billid, frombilltype: billtype, frombillcode: billcode, billmoney, jremain, orderbillid, orderbilltype, orderbillcode })

/** A dealer's posted bills that are not settled yet, oldest first, with what is still open on each. */
export function openBills(company: Pick<Company, 'bills'>, did: number, settlements = new Settlements(company)) {
  return company.bills.filter(bill => bill.header.did === did)
    .map(bill => ({ bill, line: settlementOf(bill, settlements.of(bill).jremain) }))
    .filter(({ line }) => line.jremain !== 0)
}
