import { dayFrom, timeText } from '../dates'
import type { Staff } from './staff'

export const Modified = 1
export const Added = 2
export const Deleted = 3
export const Restored = 4
export const Configured = 5000
export const Empowered = 5010
export const SignedIn = 10_000

/** An entry of the operation log: what an operator did, other than writing bills. */
export type OperationLog = {
  optype: number
  cid: number
  opusername: string
  opcfullname: string
  comment: string
  modifytime: string
}

interface Logged { oplogs: OperationLog[] }

export function logOperation({ oplogs }: Logged, { cid, username, fullname }: Staff, optype: number, comment: string, time: Date) {
  oplogs.push({ optype, cid, opusername: username, opcfullname: fullname, comment, modifytime: timeText(time) })
}

/** Makes up entries of the past days: everybody with a password signs in each morning. */
export function logMornings(company: Logged & { staff: Staff[] }, first: Date, now: Date) {
  for (let day = first; day <= now; day = dayFrom(day, 1)) {
    for (const staff of company.staff.filter(({ passwordhash }) => passwordhash)) {
      const time = new Date(day.getTime() + (8 * 60 + staff.cid * 7) * 60_000)
      if (time < now) logOperation(company, staff, SignedIn, '登录系统', time)
    }
  }
}
