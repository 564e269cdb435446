import { dayText, timeText } from '../dates'
import { isPosted, Purchase, Sale, Waiting, type Bill, type BillHeader } from '../records/bills'
import type { Company } from '../records/company'
import type { Message, NoticeType } from '../records/messages'
import { hasPower, seesBill, type Staff } from '../records/staff'
import { saleFigures } from './figures'

/** The powers for what a message is about. An operator who has one of them gets the message. */
const powers: Record<NoticeType, number[]> = {
  saleorder_submit: [604], buyorder_submit: [504], mallorder_submit: [2721], manage_submit: [22250, 2002],
}

/**
 * Whether an operator may see a message. It needs the power for what the message is about. Operators who see only their own
 * bills get no messages about others, nor the overview of a day, which counts all bills.
 */
export function seesMessage(company: Company, operator: Staff, { msgtype, param }: Message) {
  const { billid } = JSON.parse(param) as { billid?: number }
  const bill = company.bills.find(({ header }) => header.billid === billid)
  return powers[msgtype].some(code => hasPower(company, operator, code)) && (bill ? seesBill(operator, bill) : !operator.scope_bill_creator)
}

function addMessage(company: Company, msgtype: NoticeType, title: string, time: Date, about: object, flag = 0) {
  const message = {
    id: company.messages.length + 1, msgtype, title, flag, modifytime: timeText(time), param: JSON.stringify(about),
  }
  company.messages.push(message)
  return message
}

/** For each kind of notice about a bill: which bills it is for, and its text. */
export const billNotices = {
  saleorder_submit: {
    isFor: (bill: Bill) => bill.billtype === Sale && isPosted(bill),
    title: ({ billcode, dfullname }: BillHeader) => `销售单${billcode}（${dfullname}）已提单，请安排发货`,
  },
  buyorder_submit: {
    isFor: (bill: Bill) => bill.billtype === Purchase && isPosted(bill),
    title: ({ billcode, dfullname }: BillHeader) => `采购单${billcode}（${dfullname}）已提单，请准备收货`,
  },
  mallorder_submit: {
    isFor: (bill: Bill) => bill.billtype === Sale && bill.header.status === Waiting,
    title: ({ billcode, dfullname, billmoney }: BillHeader) =>
      `${dfullname}提交了商城订单${billcode}，金额￥${billmoney.toFixed(2)}，请及时审核`,
  },
}

export function addBillNotice(company: Company, bill: Bill, time: Date, flag = 0) {
  const msgtype = (Object.keys(billNotices) as (keyof typeof billNotices)[]).find(msgtype => billNotices[msgtype].isFor(bill))
  if (!msgtype) return undefined
  const { billid, billtype, billcode } = bill.header
  return addMessage(company, msgtype, billNotices[msgtype].title(bill.header), time, { billid, billtype, billcode }, flag)
}

/** Adds the overview of a day's business so far. */
export function addDayNotice(company: Company, day: Date, time: Date, flag = 0) {
  const date = dayText(day)
  const { salecount, totalmoney } = saleFigures(company.bills, date, date)
  const title = `${day.getMonth() + 1}月${day.getDate()}日经营概况：销售${salecount}笔，金额￥${totalmoney.toFixed(2)}`
  return addMessage(company, 'manage_submit', title, time, { begindate: date, enddate: date }, flag)
}
