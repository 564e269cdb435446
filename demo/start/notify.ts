import { addBillNotice, addDayNotice, billNotices } from '../books/notices'
import { dayFrom } from '../dates'
import type { Bill } from '../records/bills'
import type { Company } from '../records/company'
import type { NoticeType } from '../records/messages'
import { Desk } from './desk'
import { orderOnline } from './selling'

/** Makes up an order in the online shop; undefined if there is nothing to sell or no customer. */
function placeShopOrder(company: Company, now: Date): Bill | undefined {
  const known = company.bills.length
  const desk = new Desk(company)
  desk.clock = now
  // `orderOnline` gives no order if the products that it picks are out of stock.
  for (let tries = 0; tries < 20 && desk.items.length && desk.customers.length && company.bills.length === known; tries++) orderOnline(desk)
  return company.bills[known]
}

/** Adds a notice about today or about the latest bill of its kind. For a notice from the online shop, an order is made up. */
export function addLatestNotice(company: Company, msgtype: NoticeType, now: Date) {
  if (msgtype === 'manage_submit') return addDayNotice(company, dayFrom(now, 0), now)
  const bill = msgtype === 'mallorder_submit' ? placeShopOrder(company, now) : company.bills.filter(billNotices[msgtype].isFor).at(-1)
  return bill && addBillNotice(company, bill, now)
}
