import { randomBytes } from 'node:crypto'
import type { UploadedFile } from './body'
import { dayFrom } from './dates'
import { text } from './fields'
import { hashPassword } from './passwords'
import type { Company } from './records/company'
import type { Staff } from './records/staff'
import { carryOn, STARTING_PROFILE, startingCompany } from './start/wholesaler'

export interface Session {
  s: string
  tok: string
  /** A phone that stays signed in keeps this instead of the password. A change of the password empties it. */
  pwdsign: string
  company: Company
  operator: Staff
}

/** What a client wants to print, and the session with whose powers the data is read. */
export interface PrintTask {
  structure: Record<string, unknown>
  session: Session
}

/** A code that was sent to a phone or shown in a picture, and that the operator has to type. */
interface SentCode {
  code: string
  purpose: string
  cellphone: string
  expires: number
  triesleft: number
}

const CODE_LIFETIME = 10 * 60_000
const CODE_TRIES = 5

/** All data of the service. A reset replaces it with a new `State`. */
export class State {
  readonly companies = new Map<string, Company>()
  readonly sessions = new Map<string, Session>()
  readonly codes = new Map<string, SentCode>()
  readonly files = new Map<string, UploadedFile>()
  readonly printtasks = new Map<string, PrintTask>()

  /** The last day for which the starting company has trade. */
  private today: Date

  constructor(readonly now: () => Date) {
    const company = startingCompany(now())
    this.companies.set(company.profileid, company)
    this.today = dayFrom(now(), 0)
  }

  /** Makes up new trade if a new day has begun: the service may run for days without a restart. */
  followClock() {
    const now = this.now()
    const lastDay = this.today
    if (dayFrom(now, 0) <= lastDay) return
    this.today = dayFrom(now, 0)
    carryOn(this.companies.get(STARTING_PROFILE)!, lastDay, now)
  }

  /** Finds an operator of any company by user name or phone number. */
  findOperator(login: string): { company: Company, operator: Staff } | undefined {
    if (!login) return undefined
    for (const company of this.companies.values()) {
      const operator = company.staff.find(staff =>
        staff.username && !staff.flag && (staff.username === login || staff.cellphone === login))
      if (operator) return { company, operator }
    }
    return undefined
  }

  signIn(company: Company, operator: Staff): Session {
    const session = { s: randomToken(), tok: randomToken(), pwdsign: randomToken(), company, operator }
    this.sessions.set(session.s, session)
    return session
  }

  session(s: unknown, tok: unknown): Session | undefined {
    const session = this.sessions.get(text(s))
    return session && session.tok === tok && !session.operator.flag ? session : undefined
  }

  /** Ends the sessions of operators who can't sign in any more: they were deleted, or their login was taken away. */
  endSessions() {
    for (const { s, company, operator } of this.sessions.values()) {
      if (!company.staff.includes(operator) || operator.flag || !operator.username) this.sessions.delete(s)
    }
  }

  /** Ends the operator's other sessions, too, and makes phones that stay signed in ask for the new password. */
  changePassword(operator: Staff, password: string, own?: Session) {
    operator.passwordhash = hashPassword(password)
    for (const session of this.sessions.values()) {
      if (session.operator !== operator) continue
      session.pwdsign = ''
      if (session !== own) this.sessions.delete(session.s)
    }
  }

  sendCode(code: string, purpose: string, cellphone = '') {
    const token = randomToken()
    this.codes.set(token, {
      code, purpose, cellphone, triesleft: CODE_TRIES, expires: this.now().getTime() + CODE_LIFETIME,
    })
    return token
  }

  /** Whether the typed code is the one that was sent. A code can be used once, and is dropped after too many wrong tries. */
  takeCode(token: unknown, code: unknown, purpose: string, cellphone = '') {
    const sent = this.codes.get(String(token))
    if (!sent || sent.purpose !== purpose || sent.cellphone !== cellphone) return false
    const right = sent.code === String(code).trim().toUpperCase() && sent.expires > this.now().getTime()
    if (right || --sent.triesleft === 0) this.codes.delete(String(token))
    return right
  }
}

export function randomToken() {
  return randomBytes(16).toString('hex')
}
