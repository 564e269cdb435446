import { baseRecord, childNode, TOP, type BaseRecord } from './base'
import type { Bill } from './bills'
import { COSTS, fullPowers, View, type Powers } from './powers'

/** A post in the company, such as salesperson, and what the staff who hold it may do. */
export type Role = BaseRecord & {
  roleid: number
  powers: Powers
}

/** A member of staff; one with a user name is an operator and can sign in. */
export type Staff = BaseRecord & {
  cid: number
  tel: string
  gender: string
  position: string
  idcard: string
  username: string
  /** If empty, nobody can sign in with a password. */
  passwordhash: string
  /** The phone number bound to the login. It may differ from `tel`, which the staff list shows. */
  cellphone: string
  /** Ids of the posts held, joined with ",". */
  roles: string
  /** 1 if the operator sees only bills that they wrote themselves. */
  scope_bill_creator: number
  su: number
}

const ADMINISTRATOR = 'xtgly'

export function startingRoles(): Role[] {
  const post = (roleid: number, fullname: string, powers: Powers): Role =>
    ({ ...baseRecord(fullname, `G0${roleid}`, childNode(TOP, roleid)), roleid, powers })
  return [
    { ...post(1, '系统管理员', {}), easycode: ADMINISTRATOR, issys: 1 },
    post(2, '销售员', {
      ...fullPowers(604, 601, 602, 2721, 20001, 22250, 2002, 9002, 2010, 2012, 801, 2204, 42, 10030202),
      2530: [View], 20: [View],
    }),
    post(3, '仓管员', { ...fullPowers(701, 709, 2530, 2504, 2501, 60, 10030202), 20: [View] }),
    post(4, '采购员', {
      ...fullPowers(504, 501, 502, 20011, 21240, 2111, 2112, 802, 2231, 40, 20, 0, 2530, COSTS),
    }),
    post(5, '会计', {
      ...fullPowers(801, 802, 903, 904, 2204, 2231, 2403, 2412, 100801, 100802, 99, 22250, 21240, 2002, 9001, COSTS),
      604: [View], 504: [View], 42: [View], 40: [View],
    }),
  ]
}

interface WithRoles { roles: Role[] }

export const rolesOf = (company: WithRoles, staff: Staff) => {
  const held = staff.roles.split(',')
  return company.roles.filter(role => !role.flag && held.includes(String(role.roleid)))
}

export const isAdministrator = (company: WithRoles, staff: Staff) =>
  !!staff.su || rolesOf(company, staff).some(role => role.issys && role.easycode === ADMINISTRATOR)

/** The powers of all posts that the operator holds. */
export function powersOf(company: WithRoles, staff: Staff): Powers {
  const powers: Powers = {}
  for (const role of rolesOf(company, staff)) {
    for (const [code, held] of Object.entries(role.powers)) {
      powers[Number(code)] = [...new Set([...(powers[Number(code)] ?? []), ...held])]
    }
  }
  return powers
}

/** Whether an operator may do something. Any allowed operation includes viewing. Clients check the same before they offer it. */
export function hasPower(company: WithRoles, staff: Staff, code: number, operation = View) {
  if (isAdministrator(company, staff)) return true
  const held = powersOf(company, staff)[code] ?? []
  return operation === View ? held.length > 0 : held.includes(operation)
}

/** Whether `made`, as it would be stored, could sign in and do something that none of `others` may do. */
export function exceeds(company: WithRoles, made: Staff, ...others: Staff[]) {
  if (!made.username) return false
  const lacks = (code: number, operation: number) => !others.some(staff => hasPower(company, staff, code, operation))
  return Object.entries(powersOf(company, made)).some(([code, held]) => held.some(operation => lacks(Number(code), operation)))
    || !made.scope_bill_creator && others.every(staff => staff.scope_bill_creator)
}

export const seesCost = (company: WithRoles, staff: Staff) => hasPower(company, staff, COSTS)

/**
 * Some operators see only bills that they wrote themselves. Their lists and sums of bills leave out all others. Stock, account
 * balances and debts are the same for everybody, and so are the statements that explain them.
 */
export const seesBill = ({ cid, scope_bill_creator }: Staff, { header }: Bill) => !scope_bill_creator || (header.opid || header.cid) === cid

export const seenBills = ({ company, operator }: { company: { bills: Bill[] }, operator: Staff }) =>
  company.bills.filter(bill => seesBill(operator, bill))
