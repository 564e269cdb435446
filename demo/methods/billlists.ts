/*
 * Answers two lists of bills: those related to a given bill, and those of a dealer that are still
 * open to settle. Both check the power first, then narrow the bills by the period asked for and
 * cut a page from the result. A bill's type doubles as the code of the power to see it.
 */
import { openBills } from '../books/arrears'
import { inPeriod, matches } from '../conditions'
import { listQuery, pageOf } from '../listing'
import { needView, type Call, type Methods } from '../method'
import { billKinds, CustomerPayment, isSettlement, SupplierPayment, type Bill } from '../records/bills'
import { hasPower, seenBills } from '../records/staff'
import { aboutBill } from '../reports/billrows'

const bills = 'qx.erp.bll.bill.billbllmanager'

/**
 * The bills related to one. For a receipt or payment these are the bills that it settles; for any other bill those of
 * the same order, and the receipts and payments that settle any of them.
 */
function relatedBills(all: Bill[], billid: number, billtype: number) {
  const bill = all.find(row => row.header.billid === billid && row.billtype === billtype)
  if (!bill) return []
  // Settlements name the bills they settle line by line; other bills name none.
  const settles = (row: Bill) => isSettlement(row) ? row.body0.datasource.map(line => line.frombillid) : []
  // A bill without an order stands for itself: order 10 and a delivery made from it both give 10.
  const orderOf = ({ header }: Bill) => header.orderbillid || header.billid
  const named = settles(bill)
  // A settlement that names no bills goes on below and is treated like any other bill.
  if (named.length) return all.filter(({ header }) => named.includes(header.billid))
  const family = all.filter(row => orderOf(row) === orderOf(bill))
  const ids = family.map(({ header }) => header.billid)
  // The bill itself is left out, but its id stays in `ids`, so the receipts that settle it are
  // found.
  return all.filter(row => row !== bill && (family.includes(row) || settles(row).some(id => ids.includes(id))))
}

export const billListMethods: Methods = {
  [`${bills}.getrelationdatalist`](call: Call) {
    const query = listQuery(call.data)
    const { condition } = query
    const billtype = Number(condition.billtype)
    needView(call, billtype)
    // The search starts from the bills the operator may see, so one out of sight has no relations.
    // The order is reversed before paging.
    const rows = relatedBills(seenBills(call), Number(condition.billid), billtype)
      .filter(bill => hasPower(call.company, call.operator, bill.billtype) && inPeriod(bill.header.billdate, condition.begindate, condition.enddate)).reverse()
      .map(bill => ({ ...aboutBill(bill), status: bill.header.status, taxedmoney: bill.header.taxedmoney }))
    return pageOf(rows, query)
  },

  /** A dealer's bills that a receipt or payment can settle. */
  [`${bills}.loaddatalist`](call: Call) {
    const query = listQuery(call.data)
    const { condition } = query
    needView(call, Number(condition.billtype))
    const dealer = call.company.dealers.find(({ did }) => did === Number(condition.did))
    // Which power is needed depends on the dealer: group 1 is settled by receipts, others by
    // payments.
    if (dealer) needView(call, dealer.groupid === 1 ? CustomerPayment : SupplierPayment)
    // Each open bill comes with a ready line for the settlement; the bill's date and type name are
    // added to it.
    const rows = openBills(call.company, Number(condition.did))
      .filter(({ bill: { header } }) => inPeriod(header.billdate, condition.begindate, condition.enddate) && matches(condition.billcode, [header.billcode]))
      .map(({ bill: { billtype, header }, line }) => ({ ...line, frombilldate: header.billdate, billname: billKinds[billtype]!.name }))
    return pageOf(rows, query)
  },
}
