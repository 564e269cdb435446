import { cents, yuan } from '../money'
import { BANK, CASH } from '../records/accounts'
import { isUnder } from '../records/base'
import {
  billKinds, Cost, CustomerPayment, FundTransfer, Income, isGoodsBill, isPosted, Purchase, PurchaseReturn, Sale, SaleReturn,
  SupplierPayment, type Bill,
} from '../records/bills'
import type { Company } from '../records/company'

/** Money of one bill through one account, in cents: coming in above 0, going out below. */
interface FundMovement { aid: number, money: number }

/** What was paid on the bill itself. Who pays more than his goods cost gets change from the second account first. */
export function paidOn(bill: Bill): FundMovement[] {
  const { aid1, money1, aid2, money2, billmoney } = bill.header
  const due = isGoodsBill(bill) ? cents(billmoney) : Infinity
  const first = Math.min(cents(money1), due)
  const second = Math.min(cents(money2), due - first)
  const sign = billKinds[bill.billtype]!.money
  return [{ aid: aid1, money: first * sign }, { aid: aid2, money: second * sign }].filter(({ aid, money }) => aid && money)
}

export function fundMovements(bill: Bill): FundMovement[] {
  if (!isPosted(bill)) return []
  const { aid1, aid2, totalmoney } = bill.header
  if (bill.billtype === FundTransfer) return [{ aid: aid1, money: -cents(totalmoney) }, { aid: aid2, money: cents(totalmoney) }]
  // Fees of a sale that the company bears itself.
  const { feeaid, afmoney } = bill.header
  return [...paidOn(bill), ...feeaid && afmoney ? [{ aid: feeaid, money: -cents(afmoney) }] : []]
}

/** Bills on which money is received, or given back, and those on which it is paid out. */
export const receiptTypes = [Sale, SaleReturn, CustomerPayment, Income]
export const paymentTypes = [Purchase, PurchaseReturn, SupplierPayment, Cost]

/** What came in on these bills, less what went out. */
export const moneyIn = (bills: Bill[]) =>
  yuan(bills.flatMap(paidOn).reduce((sum, { money }) => sum + money, 0))

/** What each account holds, by its id; of old, at the end of a day. */
export function accountBalances({ accounts, bills }: Pick<Company, 'accounts' | 'bills'>, day = ''): Map<number, number> {
  const held = new Map(accounts.map(account => [account.aid, cents(account.initotal)]))
  for (const bill of bills) {
    if (day && bill.header.billdate > day) continue
    for (const { aid, money } of fundMovements(bill)) held.set(aid, (held.get(aid) ?? 0) + money)
  }
  return new Map([...held].map(([aid, money]) => [aid, yuan(money)]))
}

/** The accounts that hold money, with what each holds. */
export function cashAndBank(company: Pick<Company, 'accounts' | 'bills'>, day = '') {
  const held = accountBalances(company, day)
  return company.accounts
    .filter(({ tnode, isparent, flag }) => !isparent && !flag && [CASH, BANK].some(node => isUnder(tnode, node)))
    .map(({ aid, code, fullname, tnode }) => ({ aid, acode: code, afullname: fullname, tnode, _total: held.get(aid) ?? 0 }))
}
