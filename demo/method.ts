import type { Company } from './records/company'
import type { Staff } from './records/staff'
import type { Session, State } from './state'

/** A record as it came over the wire: nothing about it is certain. */
export type Fields = Record<string, unknown>

/** A call that needs no session. */
export interface OpenCall {
  data: Fields
  state: State
  session: Session | undefined
  /** Tells whoever runs the demo what a phone would have received. */
  say(text: string): void
}

export interface Call extends OpenCall {
  session: Session
  company: Company
  operator: Staff
}

export type Method = (call: Call) => unknown
export type OpenMethod = (call: OpenCall) => unknown

/** The methods of one server area by their dotted names. */
export type Methods = Record<string, Method>
export type OpenMethods = Record<string, OpenMethod>
