import type { Fields } from './fields'
import type { Company } from './records/company'
import type { Message } from './records/messages'
import { Enable, operationNames, powerTitle, View } from './records/powers'
import { hasPower, type Staff } from './records/staff'
import { Refusal } from './refusal'
import type { Session, State } from './state'

/** A call that needs no session. */
export interface OpenCall {
  data: Fields
  state: State
  session: Session | undefined
  /** Tells whoever runs the demo what a phone would have received. */
  say(text: string): void
  /** Tells the company's phones of a new message. */
  push(profileid: string, message: Message): void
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

/** What stands in the place of a figure that the operator may not see. */
export const HIDDEN = '**'

/**
 * Refuses the call unless the operator holds the operation on one of the codes. A code that no post can be given would
 * shut out everybody but administrators, who would never notice: it is refused to them too.
 */
export function need({ company, operator }: Call, operation: number, ...codes: number[]) {
  const unknown = codes.find(code => !powerTitle(code))
  if (unknown !== undefined) throw new Refusal(`未知权限 ${unknown}，请在 demo/records/powers.ts 中添加`)
  if (codes.some(code => hasPower(company, operator, code, operation))) return
  throw new Refusal(`您没有“${powerTitle(codes[0]!)}”的${operationNames[operation]}权限`, 'nopower_error')
}

export const needView = (call: Call, ...codes: number[]) => need(call, View, ...codes)
export const needEnable = (call: Call, ...codes: number[]) => need(call, Enable, ...codes)
