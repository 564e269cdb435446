import { baseRecord, type BaseRecord } from './base'

export const CASH = '0000100001'
export const BANK = '0000100002'
export const FEES_AND_INCOME = '00004'

/** A record of the account tree: a bank or cash account, a fee type or an income type. */
export type Account = BaseRecord & {
  aid: number
  bastype: 'bank' | 'fee' | 'otherincome' | ''
  /** The side on which the account grows: 1 debit (money held, fees), 0 credit (income). */
  jd: number
  initotal: number
  bankaddress: string
  bankaccountname: string
  bankaccount: string
}

export function startingAccounts(): Account[] {
  const accounts: Account[] = []
  const add = (tnode: string, code: string, fullname: string, rest: Partial<Account> = {}) => {
    const parent = accounts.find(account => account.tnode === tnode.slice(0, -5))
    accounts.push({
      ...baseRecord(fullname, code, tnode), aid: accounts.length + 1, parentid: parent?.aid ?? 0,
      bastype: '', jd: 1, initotal: 0, bankaddress: '', bankaccountname: '', bankaccount: '', ...rest,
    })
  }
  const folder = { isparent: 1, issys: 1 }
  add('00001', '1', '资产', folder)
  add(CASH, '101', '现金', folder)
  add(BANK, '102', '银行存款', folder)
  add(FEES_AND_INCOME, '4', '费用与收入', folder)
  add(`${CASH}00001`, '10101', '现金账户', { bastype: 'bank', issys: 1 })
  return accounts
}
