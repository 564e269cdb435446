/*
 * Makes a store record from its id, padded to three digits as in 007, with `rest` overriding the
 * defaults.
 */
import { baseRecord, childNode, TOP, type BaseRecord } from './base'

export type Store = BaseRecord & {
  sid: number
  dutyofficer: string
  tel: string
  address: string
}

export function store(sid: number, fullname: string, rest: Partial<Store> = {}): Store {
  return {
    ...baseRecord(fullname, String(sid).padStart(3, '0'), childNode(TOP, sid)),
    sid, dutyofficer: '', tel: '', address: '', ...rest,
  }
}
