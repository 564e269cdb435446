/*
 * Defines customers, suppliers and customer levels. Customers and suppliers share the company's
 * list of dealers and one factory, and differ in root, code prefix, power and `chosenfor`. Their
 * view adds names from other lists and the open balance, and the same balances decide whether a
 * dealer may be deleted.
 */
import { balances } from '../books/arrears'
import { fields, records, text, type Fields } from '../fields'
import type { Call } from '../method'
import { baseRecord, TOP } from '../records/base'
import { CUSTOMERS, dealer, mainContact, SUPPLIERS, type Contact, type Dealer, type Level } from '../records/dealers'
import { without, type Kind } from './kind'

const dealers = (title: string, root: string, codePrefix: string, power: number, chosenfor: number[]): Kind<Dealer> => ({
  title, root, codePrefix, power, chosenfor, key: 'did',
  rows: company => company.dealers,
  blank: () => dealer(0, '', '', root),
  notCopied: ['groupid', 'contacts', 'createtime', 'url'],
  searchTexts: row => row.contacts.flatMap(contact => [contact.name, contact.mobile]),
  view: viewDealers,
  detail: (row, call) => ({ detail: viewDealers([row], call)[0], contactorlist: { datasource: row.contacts } }),
  accept(row, data) {
    // `data.url` may be the address of a picture on the phone; `imgInfo` has that of the uploaded one.
    const photo = text(fields(data.imgInfo).url)
    // Without an uploaded picture the stored address stays.
    if (photo) row.url = photo
    // Comes after the picture, so a new picture is taken over even if no contacts are sent.
    if (!Array.isArray(data.contactorlist)) return
    const sent = records(data.contactorlist)
    // The supplier editor sends the first contact only: keep the others.
    const contacts = row.groupid === 2 ? [{ ...row.contacts[0], ...sent[0] }, ...row.contacts.slice(1)] : sent
    // Ids follow the position, and the first contact alone gets `usetype` 1. For a supplier with
    // contacts A, B, C and a sent A2, the result is A2, B, C with the ids 0, 1, 2.
    row.contacts = contacts.map((contact, id) => ({ ...contact, id, usetype: id ? 0 : 1 }) as Contact)
  },
  // Any balance other than 0 blocks the deletion, whichever side owes.
  undeletable: (row, company) => !!balances(company).get(row.did) && `“${row.fullname}”还有未结清的往来款，不能删除`,
})

export function viewDealers(rows: Dealer[], { company }: Call): Fields[] {
  const owed = balances(company)
  return rows.map((row) => {
    const contact = mainContact(row)
    const level = company.levels.find(level => level.dealertypeid === row.dealertypeid)?.fullname ?? ''
    // A default store that has been flagged is shown as none: `sid` 0 and an empty name.
    const store = company.stores.find(store => store.sid === row.default_sid && !store.flag)
    const balance = owed.get(row.did) ?? 0
    // Looked-up fields come after the spread and win over the record's own. The balance is named
    // `artotal` for group 1, else `aptotal`.
    return {
      ...without(row, 'contacts'),
      tfullname: level, dtypefullname: level,
      parentfullname: company.dealers.find(parent => parent.did === row.parentid && !parent.issys)?.fullname ?? '',
      cfullname: company.staff.find(staff => staff.cid === row.defaultclerk)?.fullname ?? '',
      sid: store?.sid ?? 0, sfullname: store?.fullname ?? '',
      c_name: contact?.name ?? '', c_mobile: contact?.mobile ?? '', c_address_d: contact?.address ?? '',
      contactorid: contact ? String(contact.id) : '',
      provinceid: '', cityid: '', distictid: '', streetid: '', zipcode: '',
      [row.groupid === 1 ? 'artotal' : 'aptotal']: balance,
    }
  })
}

export const customers = dealers('客户', CUSTOMERS, 'K', 42, [604, 602, 801, 2204])
export const suppliers = dealers('供应商', SUPPLIERS, 'G', 40, [504, 502, 802, 2231])

export const levels: Kind<Level> = {
  title: '客户级别', key: 'dealertypeid', power: 42, chosenfor: [], root: TOP, codePrefix: 'J',
  rows: company => company.levels,
  blank: () => ({ ...baseRecord('', '', TOP), dealertypeid: 0, salepricetype: '2', opflag: '*', discount: 1, exp: '' }),
  view: rows => rows.map(row => ({ ...row, dtypefullname: row.fullname, defaultprice: row.exp })),
  // Looks through all dealers, not only those of one group.
  undeletable: (row, { dealers }) => dealers.some(dealer => dealer.dealertypeid === row.dealertypeid) && '该级别下还有客户，不能删除',
}
