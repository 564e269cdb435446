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
  /** Shows a text message, which would go to a phone, to the person who runs the demo. */
  say(text: string): void
  /** Sends a new notice to the company's phones. */
  push(profileid: string, message: Message): void
}

export interface Call extends OpenCall {
  session: Session
  company: Company
  operator: Staff
}

export type Method = (call: Call) => unknown
export type OpenMethod = (call: OpenCall) => unknown

/** The methods of one server area, by their full names. */
export type Methods = Record<string, Method>
export type OpenMethods = Record<string, OpenMethod>

/** Sent in place of a figure that the operator may not see. */
export const HIDDEN = '**'

/**
 * Refuses the call unless the operator has the power for this operation on one of the codes. An unknown code is refused to
 * everybody: otherwise it would work for administrators, who may do everything, and nobody would notice the mistake.
 */
export function need({ company, operator }: Call, operation: number, ...codes: number[]) {
  const unknown = codes.find(code => !powerTitle(code))
  if (unknown !== undefined) throw new Refusal(`未知权限 ${unknown}，请在 demo/records/powers.ts 中添加`)
  if (codes.some(code => hasPower(company, operator, code, operation))) return
  throw new Refusal(`您没有“${powerTitle(codes[0]!)}”的${operationNames[operation]}权限`, 'nopower_error')
}

export const needView = (call: Call, ...codes: number[]) => need(call, View, ...codes)
export const needEnable = (call: Call, ...codes: number[]) => need(call, Enable, ...codes)
