/*
 * Resets a company's data after the operator has confirmed it with the password. The method checks
 * the power, the password and that no other rebuild is running, waits for a moment, and then
 * clears the bills, the messages and whatever else was chosen. Sessions are ended last.
 */
import { text } from '../fields'
import { needEnable, type Call, type Methods } from '../method'
import { isPassword } from '../passwords'
import { Draft } from '../records/bills'
import type { Company } from '../records/company'
import type { Staff } from '../records/staff'
import { Refusal } from '../refusal'

const REBUILD = 204
/** How many milliseconds a rebuild takes, as for a small company. */
const DURATION = 1000

/** Companies whose rebuild is under way. */
const running = new WeakSet<Company>()

/** What is cleared for each choice of the operator. Bills other than drafts are always cleared. */
const clearings: Record<string, (company: Company, operator: Staff) => void> = {
  // Runs after clear has already dropped the other bills, so this choice removes the drafts that
  // were left.
  draft: (company) => { company.bills = [] },
  inistock: ({ goods }) => goods.forEach(row => Object.assign(row, { initstock: [], initqty: 0 })),
  iniarap: ({ dealers }) => dealers.forEach(row => Object.assign(row, { arini: 0, apini: 0 })),
  iniaccount: ({ accounts }) => accounts.forEach((row) => { row.initotal = 0 }),
  // Records marked issys survive, here and among the dealers.
  goods: (company) => { company.goods = company.goods.filter(row => row.issys) },
  dealer: (company) => { company.dealers = company.dealers.filter(row => row.issys) },
  // The operators marked su and the one who started the rebuild are kept.
  clerk: (company, operator) => { company.staff = company.staff.filter(row => row.su || row === operator) },
  // The staff records stay, but lose what is needed to sign in. If clerk was chosen too, it has
  // run before, and nobody is left whom this would change.
  op: ({ staff }, operator) => staff.filter(row => !row.su && row !== operator)
    .forEach(row => Object.assign(row, { username: '', passwordhash: '', cellphone: '' })),
}

function clear({ company, operator, data, state }: Call) {
  company.bills = company.bills.filter(({ header }) => header.status === Draft)
  company.messages = []
  for (const [kind, run] of Object.entries(clearings)) {
    // Only the boolean true counts as a choice; 1 or 'true' clears nothing.
    if (data[kind] === true) run(company, operator)
  }
  state.endSessions()
}

export const rebuildMethods: Methods = {
  async 'qx.erp.bll.profilerebuilder.reuild'(call) {
    const { company, operator, data } = call
    needEnable(call, REBUILD)
    // Without a password hash there is nothing to confirm the rebuild with.
    if (!operator.passwordhash) throw new Refusal('体验账号不能重建系统')
    if (data.password !== data.passwordconfirm || !isPassword(text(data.password), operator.passwordhash)) throw new Refusal('登录密码不正确')
    if (running.has(company)) throw new Refusal('其他操作员正在重建系统，请稍后再试')
    // Nothing is awaited between the check and this line, so two calls can't both get past the
    // check. During the wait below, other calls for the company are refused.
    running.add(company)
    await new Promise(resolve => setTimeout(resolve, DURATION))
    clear(call)
    running.delete(company)
    return { result: 'ok' }
  },
}
