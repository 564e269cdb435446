import { cents, yuan } from '../money'
import { billKinds, isPosted, type Bill } from './bills'
import type { Company } from './company'

/** Money of one bill through one account, in cents: coming in above 0, going out below. */
export function fundMovements(bill: Bill): { aid: number, money: number }[] {
  const { header, billtype } = bill
  if (!isPosted(bill)) return []
  const sign = billKinds[billtype]!.money
  return [
    { aid: header.aid1, money: cents(header.money1) * sign },
    { aid: header.aid2, money: cents(header.money2) * sign },
    // Fees of a sale that the company bears itself.
    { aid: header.feeaid, money: -cents(header.afmoney) },
  ].filter(({ aid, money }) => aid && money)
}

/** What each account holds, by its id. */
export function accountBalances({ accounts, bills }: Pick<Company, 'accounts' | 'bills'>): Map<number, number> {
  const held = new Map(accounts.map((account) => [account.aid, cents(account.initotal)]))
  for (const bill of bills) {
    for (const { aid, money } of fundMovements(bill)) held.set(aid, (held.get(aid) ?? 0) + money)
  }
  return new Map([...held].map(([aid, money]) => [aid, yuan(money)]))
}
