import { addBillNotice, addDayNotice, billNotices } from '../books/notices'
import { dayFrom } from '../dates'
import type { Bill } from '../records/bills'
import type { Company } from '../records/company'
import type { NoticeType } from '../records/messages'
import { Desk } from './desk'
import { orderOnline } from './selling'

/** Somebody orders in the online shop just now, unless it has nothing to sell. */
function placeShopOrder(company: Company, now: Date): Bill | undefined {
  const known = company.bills.length
  const desk = new Desk(company)
  desk.clock = now
  // Now and then a customer finds nothing in stock.
  for (let tries = 0; tries < 20 && desk.items.length && desk.customers.length && company.bills.length === known; tries++) orderOnline(desk)
  return company.bills[known]
}

/** A notice of the wanted kind about the latest there is to tell; for one from the online shop somebody orders there. */
export function addLatestNotice(company: Company, msgtype: NoticeType, now: Date) {
  if (msgtype === 'manage_submit') return addDayNotice(company, dayFrom(now, 0), now)
  const bill = msgtype === 'mallorder_submit' ? placeShopOrder(company, now) : company.bills.filter(billNotices[msgtype].isFor).at(-1)
  return bill && addBillNotice(company, bill, now)
}
