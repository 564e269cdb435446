import { cents, yuan } from '../money'
import { BANK, CASH } from '../records/accounts'
import { isUnder } from '../records/base'
import {
  billKinds, Cost, CustomerPayment, FundTransfer, Income, isGoodsBill, isPosted, Purchase, PurchaseReturn, Sale, SaleReturn,
  SupplierPayment, type Bill,
} from '../records/bills'
import type { Company } from '../records/company'

/** Money that a bill puts into an account or (below 0) takes from it, in cents. */
interface FundMovement { aid: number, money: number }

/** The payments of both accounts, in cents. If they are more than the bill's amount, the change is taken from the second account first. */
export function withoutChange(bill: Bill): [first: number, second: number] {
  const { money1, money2, billmoney } = bill.header
  const due = isGoodsBill(bill) ? cents(billmoney) : Infinity
  const first = Math.min(cents(money1), due)
  return [first, Math.min(cents(money2), due - first)]
}

/** The money paid on the bill itself. */
export function paidOn(bill: Bill): FundMovement[] {
  const { aid1, aid2 } = bill.header
  const [first, second] = withoutChange(bill)
  const sign = billKinds[bill.billtype]!.money
  return [{ aid: aid1, money: first * sign }, { aid: aid2, money: second * sign }].filter(({ aid, money }) => aid && money)
}

/** The fees of a sale that the company bears itself. */
const feesOn = ({ header: { feeaid, afmoney } }: Bill): FundMovement[] => feeaid && afmoney ? [{ aid: feeaid, money: -cents(afmoney) }] : []

export function fundMovements(bill: Bill): FundMovement[] {
  if (!isPosted(bill)) return []
  const { aid1, aid2, totalmoney } = bill.header
  if (bill.billtype === FundTransfer) return [{ aid: aid1, money: -cents(totalmoney) }, { aid: aid2, money: cents(totalmoney) }]
  return [...paidOn(bill), ...feesOn(bill)]
}

/** Bills on which money is received. Returns count, too: they give some of it back. */
export const receiptTypes = [Sale, SaleReturn, CustomerPayment, Income]
/** Bills on which money is paid out, and the returns that bring some of it back. */
export const paymentTypes = [Purchase, PurchaseReturn, SupplierPayment, Cost, Sale]
/** What is paid out on such a bill. On a sale that is only its fees. */
export const paidOutOn = (bill: Bill) => bill.billtype === Sale ? feesOn(bill) : paidOn(bill)

/** Bills that cost the company something besides its goods. */
export const costTypes = [Cost, Sale]
/** What such a bill costs: all of a cost bill, and of a sale the fees that the company bears. */
export const costOf = ({ billtype, header }: Bill) => billtype === Sale ? header.afmoney : header.taxedmoney

/** The money that came in on these bills, less the money that went out. */
export const moneyIn = (bills: Bill[], movementsOf = paidOn) =>
  yuan(bills.flatMap(movementsOf).reduce((sum, { money }) => sum + money, 0))

/** The balance of each account, by its id: now or, with `day`, at the end of that day. */
export function accountBalances({ accounts, bills }: Pick<Company, 'accounts' | 'bills'>, day = ''): Map<number, number> {
  const held = new Map(accounts.map(account => [account.aid, cents(account.initotal)]))
  for (const bill of bills) {
    if (day && bill.header.billdate > day) continue
    for (const { aid, money } of fundMovements(bill)) held.set(aid, (held.get(aid) ?? 0) + money)
  }
  return new Map([...held].map(([aid, money]) => [aid, yuan(money)]))
}

/** The cash and bank accounts with their balances. A deleted account counts as long as it holds money. */
export function cashAndBank(company: Pick<Company, 'accounts' | 'bills'>, day = '') {
  const held = accountBalances(company, day)
  return company.accounts
    .filter(({ aid, tnode, isparent, flag }) => !isparent && (!flag || held.get(aid)) && [CASH, BANK].some(node => isUnder(tnode, node)))
    .map(({ aid, code, fullname, tnode }) => ({ aid, acode: code, afullname: fullname, tnode, _total: held.get(aid) ?? 0 }))
}
