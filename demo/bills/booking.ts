import { arrearsMoved, balances } from '../books/arrears'
import { withoutChange } from '../books/funds'
import { Ledger } from '../books/ledger'
import { addBillNotice } from '../books/notices'
import { timeText } from '../dates'
import { fields, number, type Fields } from '../fields'
import { needEnable, type Call } from '../method'
import { cents, yuan } from '../money'
import {
  billKinds, Cancelled, Draft, FundTransfer, isGoodsBill, isPosted, isSettlement, Posted, Purchase, Sale, Waiting, type Bill,
} from '../records/bills'
import type { Company } from '../records/company'
import { fileBill, withBill } from '../records/filing'
import { lineCost } from '../records/lines'
import { seesBill } from '../records/staff'
import { Refusal } from '../refusal'
import { checkBooks, checkPrices } from './checks'
import { addUp, readHeader } from './header'
import { readLines } from './lines'

/** The power code for changing posted bills. */
const MODIFY = 224

export function findBill({ company, operator }: Call, billid: unknown, billtype: unknown): Bill {
  const bill = company.bills.find(row =>
    row.header.billid === Number(billid) && row.billtype === Number(billtype) && seesBill(operator, row))
  if (!bill) throw new Refusal('单据不存在或已被删除')
  return bill
}

/** The bill that was sent, checked against the records, and the stored one that it replaces, if there is one. */
function readBill(call: Call) {
  const { company, state, data } = call
  const billtype = Number(data.billtype)
  if (!billKinds[billtype] || billtype === FundTransfer) throw new Refusal(`未知单据类型 ${billtype}`)
  needEnable(call, billtype)
  const sent = fields(data.header)
  const known = number(sent.billid) ? findBill(call, sent.billid, billtype) : undefined
  if (known?.header.status === Cancelled) throw new Refusal('单据已被删除，不能再修改')
  if (known?.header.status === Waiting) throw new Refusal('商城订单请先审核')
  const header = readHeader(call, billtype, sent)
  const { billid = 0, billcode = '', createtime = timeText(state.now()), print_count = 0, fromsys = 0, opid = call.operator.cid } = known?.header ?? {}
  Object.assign(header, { billid, billcode, createtime, print_count, fromsys, opid, status: Draft })
  const bill: Bill = { billtype, header, setscost: known?.setscost, body0: { datasource: readLines(company, billtype, header.did, fields(data.body0).datasource) } }
  addUp(bill)
  return { bill, known, sent }
}

export function saveDraft(call: Call) {
  const { bill, known } = readBill(call)
  if (known && isPosted(known)) throw new Refusal('单据已记账，不能存为草稿')
  return fileBill(call.company, bill, known)
}

/**
 * Posts the bill that was sent. If it is posted already, it is changed: its earlier effect is undone in the same step.
 * A phone that still takes a posted bill for a draft has an old copy, and is refused.
 */
export function book(call: Call, asDraft = false) {
  const { bill, known, sent } = readBill(call)
  if (known && isPosted(known)) {
    if (asDraft) throw new Refusal('单据已经记账，请重新打开后再修改')
    needEnable(call, MODIFY)
    if (isGoodsBill(known) && known.header.did !== bill.header.did) throw new Refusal('已记账的单据不能更换往来单位')
  }
  return post(call, bill, known, sent)
}

export function post(call: Call, bill: Bill, known: Bill | undefined, sent: Fields) {
  const { company, state, push } = call
  const posted = known && isPosted(known) ? known : undefined
  bill.header.status = Posted
  if (!bill.body0.datasource.length && !isSettlement(bill)) throw new Refusal('单据没有明细')
  if (bill.billtype === Sale || bill.billtype === Purchase) {
    bill.bydelivery = posted ? posted.bydelivery : !!company.settings.EnableReceiveAndDeliveryByEnterprice
  }
  notePaid(bill)
  noteArrears(company, bill, posted)
  noteCosts(company, bill, posted)
  const change = { before: company, after: { ...company, bills: withBill(company, bill, known) }, bill, known: posted }
  checkBooks(change)
  checkPrices(change, sent)
  fileBill(company, bill, known)
  const notice = posted ? undefined : addBillNotice(company, bill, state.now())
  if (notice) push(company.profileid, notice)
  return bill
}

/** Writes on the bill what the accounts get. The change was given back: it must not count as paid if the bill is raised later. */
function notePaid(bill: Bill) {
  const [money1, money2] = withoutChange(bill).map(yuan)
  Object.assign(bill.header, { money1, money2 })
}

/** Writes on the bill what the dealer owed, or was owed, before it. */
function noteArrears(company: Company, bill: Bill, posted: Bill | undefined) {
  const { did } = bill.header
  const own = posted?.header.did === did ? arrearsMoved(posted) : 0
  const before = yuan(cents(balances(company).get(did) ?? 0) - own)
  Object.assign(bill.header, isSettlement(bill) ? { artotal: before, aptotal: before } : { oldarap: before })
}

/** Writes on each line what its goods cost at present. Lines that were posted before keep their cost. */
function noteCosts(company: Company, bill: Bill, posted: Bill | undefined) {
  if (!isGoodsBill(bill)) return
  const ledger = new Ledger(company)
  const known = posted && isGoodsBill(posted) ? posted.body0.datasource : []
  for (const line of bill.body0.datasource) {
    const old = known.find(row => row.billdetailid === line.billdetailid && row.skuid === line.skuid && row.muid === line.muid)
    Object.assign(line, lineCost(old ? old.costprice / old.qtyrate : ledger.cost(line.gid), line.qtyrate, line.mqty))
  }
}
