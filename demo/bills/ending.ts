import { needEnable, type Call } from '../method'
import { Cancelled, Draft, isPosted, type Bill } from '../records/bills'
import { withBill } from '../records/filing'
import { Refusal } from '../refusal'
import { findBill } from './booking'
import { checkBooks } from './checks'

/** The power code for deleting bills. */
const DELETE = 228

export function deleteDraft(call: Call) {
  const { company, data } = call
  const bill = findBill(call, data.billid, data.billtype)
  needEnable(call, bill.billtype)
  needEnable(call, DELETE)
  if (bill.header.status !== Draft) throw new Refusal('只能删除草稿')
  company.bills = company.bills.filter(row => row !== bill)
  return { success: true }
}

/** Deletes a posted bill: it stays in the lists, marked as deleted, but has no effect any more. */
export function callOff(call: Call) {
  const { company, data } = call
  const known = findBill(call, data.billid, data.billtype)
  needEnable(call, known.billtype)
  needEnable(call, DELETE)
  if (!isPosted(known)) throw new Refusal('只能删除已记账的单据')
  const bill: Bill = { ...known, header: { ...known.header, status: Cancelled } }
  const after = { ...company, bills: withBill(company, bill, known) }
  checkBooks({ before: company, after, bill, known })
  company.bills = after.bills
  return { success: true }
}
