import { dayFrom, dayText, timeText } from '../dates'
import { isPosted, Purchase, Sale, Waiting, type Bill, type BillHeader } from './bills'
import type { Company } from './company'
import { saleFigures } from './figures'
import { hasPower, seesBill, type Staff } from './staff'
import { Desk } from './trade/desk'
import { orderOnline } from './trade/selling'

/** The kinds of notices that the message centre sorts by. */
export const noticeTypes = ['saleorder_submit', 'buyorder_submit', 'mallorder_submit', 'manage_submit'] as const
export type NoticeType = typeof noticeTypes[number]

export type Message = {
  id: number
  msgtype: NoticeType
  title: string
  /** 1 once read. */
  flag: number
  modifytime: string
  /** JSON of what the message leads to. */
  param: string
}

/** The power codes of what a message tells of and leads to. */
const powers: Record<NoticeType, number[]> = {
  saleorder_submit: [604], buyorder_submit: [504], mallorder_submit: [2721], manage_submit: [22250, 2002],
}

/** Operators are told of nothing that they may not look at; a day's overview is about everybody's bills. */
export function seesMessage(company: Company, operator: Staff, { msgtype, param }: Message) {
  const { billid } = JSON.parse(param) as { billid?: number }
  const bill = company.bills.find(({ header }) => header.billid === billid)
  return powers[msgtype].some((code) => hasPower(company, operator, code)) && (bill ? seesBill(operator, bill) : !operator.scope_bill_creator)
}

function addMessage(company: Company, msgtype: NoticeType, title: string, time: Date, about: object, flag = 0) {
  const message = {
    id: company.messages.length + 1, msgtype, title, flag, modifytime: timeText(time), param: JSON.stringify(about),
  }
  company.messages.push(message)
  return message
}

/** Which bills a kind of notice tells of, and how. */
const billNotices = {
  saleorder_submit: {
    tellsOf: (bill: Bill) => bill.billtype === Sale && isPosted(bill),
    title: ({ billcode, dfullname }: BillHeader) => `销售单${billcode}（${dfullname}）已提单，请安排发货`,
  },
  buyorder_submit: {
    tellsOf: (bill: Bill) => bill.billtype === Purchase && isPosted(bill),
    title: ({ billcode, dfullname }: BillHeader) => `采购单${billcode}（${dfullname}）已提单，请准备收货`,
  },
  mallorder_submit: {
    tellsOf: (bill: Bill) => bill.billtype === Sale && bill.header.status === Waiting,
    title: ({ billcode, dfullname, billmoney }: BillHeader) =>
      `${dfullname}提交了商城订单${billcode}，金额￥${billmoney.toFixed(2)}，请及时审核`,
  },
}

export const billNoticeOf = (bill: Bill) =>
  (Object.keys(billNotices) as (keyof typeof billNotices)[]).find((msgtype) => billNotices[msgtype].tellsOf(bill))

export function noticeBill(company: Company, bill: Bill, time: Date, flag = 0) {
  const msgtype = billNoticeOf(bill)
  if (!msgtype) return undefined
  const { billid, billtype, billcode } = bill.header
  return addMessage(company, msgtype, billNotices[msgtype].title(bill.header), time, { billid, billtype, billcode }, flag)
}

/** The overview of a day's business, as it stands at the time. */
export function noticeDay(company: Company, day: Date, time: Date, flag = 0) {
  const date = dayText(day)
  const { salecount, totalmoney } = saleFigures(company.bills, date, date)
  const title = `${day.getMonth() + 1}月${day.getDate()}日经营概况：销售${salecount}笔，金额￥${totalmoney.toFixed(2)}`
  return addMessage(company, 'manage_submit', title, time, { begindate: date, enddate: date }, flag)
}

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
export function noticeLatest(company: Company, msgtype: NoticeType, now: Date) {
  if (msgtype === 'manage_submit') return noticeDay(company, dayFrom(now, 0), now)
  const bill = msgtype === 'mallorder_submit' ? placeShopOrder(company, now) : company.bills.filter(billNotices[msgtype].tellsOf).at(-1)
  return bill && noticeBill(company, bill, now)
}
