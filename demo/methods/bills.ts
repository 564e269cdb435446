/*
 * Connects the names of bill calls with the functions that save, post, copy, call off and view
 * bills. Most of the work is done in those functions; the second argument of `book` sets apart
 * submitting and posting a draft from changing a posted bill. Only the print count and the
 * dealers' totals are worked out here, from the company's bills and balances.
 */
import { book, saveDraft } from '../bills/booking'
import { callOff, deleteDraft } from '../bills/ending'
import { copy, makeDelivery, makeReturn, receiveOrder, refuseOrder } from '../bills/making'
import { viewBill } from '../bills/view'
import { balances } from '../books/arrears'
import { fields, number, text } from '../fields'
import { dealerKind, needChoice } from '../kinds'
import { need, type Call, type Method, type Methods } from '../method'
import { Draft, type Bill } from '../records/bills'
import { Print } from '../records/powers'
import { seesBill } from '../records/staff'
import { Refusal } from '../refusal'

const bills = 'qx.erp.bll.bill.billbllmanager'

/**
 * Reduces the bill that an action returns to the four fields which identify it and tell its
 * status.
 */
const answeringId = (act: (call: Call) => Bill): Method => (call) => {
  const { billid, billtype, billcode, status } = act(call).header
  return { billid, billtype, billcode, status }
}

/** What the dealer owes, or is owed; below 0 it was paid in advance. */
function dealerTotal(groupid: 1 | 2): Method {
  // The group is fixed when the method is registered, so each of the two totals checks the power
  // for its own kind of dealer.
  return (call) => {
    needChoice(call, dealerKind(groupid))
    const { company, data } = call
    // The group must match as well: a supplier's id sent to the customers' total is refused like
    // an unknown one.
    const dealer = company.dealers.find(row => String(row.did) === text(data.did) && row.groupid === groupid)
    if (!dealer) throw new Refusal('往来单位不存在')
    const total = balances(company).get(dealer.did) ?? 0
    // A balance of -30 gives a pretotal of 30; a balance of 50 gives 0.
    return { total, pretotal: Math.max(0, -total), creditlimit: dealer.creditlimit }
  }
}

export const billMethods: Methods = {
  [`${bills}.save`]: answeringId(saveDraft),
  [`${bills}.submit`]: answeringId(call => book(call, true)),
  // Posted bills of some types are changed by this method, too; if one comes as a draft, the phone has an old copy.
  [`${bills}.post`]: answeringId(call => book(call, number(fields(call.data.header).status) === Draft)),
  [`${bills}.modifybill`]: answeringId(call => book(call)),
  [`${bills}.modifybilltf`]: answeringId(call => book(call)),
  [`${bills}.copybill`]: answeringId(copy),
  [`${bills}.deletebill`]: deleteDraft,
  [`${bills}.canclebill`]: callOff,
  [`${bills}.deletebilltf`]: callOff,

  [`${bills}.createbizbill`]: makeDelivery,
  [`${bills}.createreturnbill`]: makeReturn,
  [`${bills}.receiveorder`]: receiveOrder,
  [`${bills}.CancelSaleOrder_tf`]: refuseOrder,

  [`${bills}.getfulldata`]: viewBill,

  [`${bills}.printlog`](call) {
    const { company, operator, data } = call
    // A bill the operator may not see gets the same answer as one that doesn't exist.
    const bill = company.bills.find(row => String(row.header.billid) === text(data.billid) && seesBill(operator, row))
    if (!bill) return { success: false }
    // The power depends on the bill's type, so it is checked once the bill is found, and before
    // the count goes up.
    need(call, Print, bill.billtype)
    bill.header.print_count++
    return { success: true }
  },

  'qx.erp.bll.bill.arapbll.getartotal': dealerTotal(1),
  'qx.erp.bll.bill.arapbll.getaptotal': dealerTotal(2),
}
