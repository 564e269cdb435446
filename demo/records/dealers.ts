import { baseRecord, type BaseRecord } from './base'
import type { BillHeader } from './bills'

export const CUSTOMERS = '00001'
export const SUPPLIERS = '00002'

export type Contact = {
  id: number
  name: string
  mobile: string
  tel: string
  address: string
  /** 1 on the contact whose name, phone and address bills take over. */
  usetype: number
  [more: string]: unknown
}

/** A customer (`groupid` 1) or a supplier (2). */
export type Dealer = BaseRecord & {
  did: number
  groupid: number
  dealertypeid: number
  /** What the customer owed, and what the supplier was owed, before the first bill. */
  arini: number
  apini: number
  creditlimit: number
  defaultclerk: number
  default_sid: number
  url: string
  createtime: string
  contacts: Contact[]
}

/** A customer level. Its customers pay one of the product's prices times `discount`. */
export type Level = BaseRecord & {
  dealertypeid: number
  /** "1" retail price, "2" trade price, "3" purchase price, "13" price of the last purchase. */
  salepricetype: string
  opflag: string
  discount: number
  exp: string
}

export function dealer(did: number, fullname: string, code: string, tnode: string, rest: Partial<Dealer> = {}): Dealer {
  return {
    ...baseRecord(fullname, code, tnode), did, groupid: tnode.startsWith(CUSTOMERS) ? 1 : 2, dealertypeid: 0,
    arini: 0, apini: 0, creditlimit: 0, defaultclerk: 0, default_sid: 0, url: '', createtime: '', contacts: [], ...rest,
  }
}

export const mainContact = (dealer: Dealer) =>
  dealer.contacts.find(contact => contact.usetype) ?? dealer.contacts[0]

/** The fields of a bill that come from its customer or supplier. */
export function dealerFields(dealer: Dealer): Partial<BillHeader> {
  const contact = mainContact(dealer)
  return {
    did: dealer.did, dfullname: dealer.fullname,
    contactor: contact?.name ?? '', phone: contact?.mobile ?? '', addr: contact?.address ?? '',
  }
}

export function startingLevels(): Level[] {
  const level = (dealertypeid: number, fullname: string, salepricetype: string, discount: number): Level => ({
    ...baseRecord(fullname, `J0${dealertypeid}`, String(dealertypeid).padStart(5, '0')), dealertypeid, salepricetype,
    opflag: '*', discount,
    exp: `客户级别【${fullname}】= ${salepricetype === '1' ? '零售价' : '批发价'}*${discount}`,
  })
  return [
    level(1, '零售客户', '1', 1),
    level(2, '批发客户', '2', 1),
    level(3, 'VIP客户', '2', 0.95),
  ]
}
