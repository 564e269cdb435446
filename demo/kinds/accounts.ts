/*
 * Defines banks, fees and incomes as different cuts of the company's one list of accounts, all
 * made by one factory, and a further kind that replaces the row filter to show the whole list.
 */
import { accountBalances } from '../books/funds'
import { hasCode } from '../conditions'
import { BANK, FEES_AND_INCOME, type Account } from '../records/accounts'
import { baseRecord, TOP } from '../records/base'
import type { Kind } from './kind'

const accounts = (title: string, bastype: Account['bastype'], root: string): Kind<Account> => ({
  title, root, power: 99, chosenfor: [], codePrefix: '', key: 'aid',
  rows: company => company.accounts.filter(account =>
    root === FEES_AND_INCOME ? account.bastype === bastype || account.tnode === root : account.tnode.startsWith(root)),
  // Wider than `rows`: `nextCode` checks against it, so a new fee doesn't get a code that a bank
  // already has.
  table: company => company.accounts,
  blank: () => ({
    ...baseRecord('', '', root), aid: 0, bastype, jd: bastype === 'otherincome' ? 0 : 1, initotal: 0,
    bankaddress: '', bankaccountname: '', bankaccount: '',
  }),
  notCopied: ['bastype', 'jd'],
  view: (rows, { company }) => rows.map(row => ({
    ...row, parentfullname: company.accounts.find(parent => parent.aid === row.parentid && !parent.issys)?.fullname ?? '',
  })),
  // Only banks are held back, by a balance above or below 0; a missing balance counts as none.
  undeletable: (row, company) => !!accountBalances(company).get(row.aid) && bastype === 'bank' && `“${row.fullname}”还有余额，不能删除`,
})

/** Accounts, fees and incomes in one list, for bills. The condition `jd` is 0 for incomes and 1 for the others. */
export const everyAccount: Kind<Account> = {
  ...accounts('账户', '', TOP), rows: company => company.accounts, fits: ({ jd }, condition) => hasCode(condition.jd, jd),
}

export const banks = accounts('账户', 'bank', BANK)
export const fees = accounts('费用', 'fee', FEES_AND_INCOME)
export const incomes = accounts('收入', 'otherincome', FEES_AND_INCOME)
