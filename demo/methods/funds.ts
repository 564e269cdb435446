/*
 * Moves money between two of the company's accounts and lists the products on a bill. A transfer
 * is checked step by step and then filed as a posted bill of its own; no balance is written here.
 * Any failed check throws before the bill is made, so a refused transfer leaves nothing behind.
 */
import { findBill } from '../bills/booking'
import { cashAndBank } from '../books/funds'
import { dayText, timeText } from '../dates'
import { text } from '../fields'
import { needEnable, needView, type Methods } from '../method'
import { cents, yuan } from '../money'
import { billKinds, FundTransfer, isGoodsBill, newBill, Posted } from '../records/bills'
import { fileBill } from '../records/filing'
import { totalsOf } from '../records/totals'
import { Refusal } from '../refusal'

const ACCOUNTS = 99
/** The powers to see the statements of customers (1) and suppliers (2). */
const statementPowers = { 1: 2204, 2: 2231 }
/**
 * Up to ten digits, with one or two decimals at most: 12.5 fits, while -5, 1e3 and 0.125 don't.
 */
const MONEY = /^\d{1,10}(\.\d{1,2})?$/

export const fundMethods: Methods = {
  'qx.erp.bll.bill.billbllmanager.transfermoney'(call) {
    needEnable(call, ACCOUNTS)
    const { company, operator, state, data } = call
    const accounts = cashAndBank(company)
    // Both are searched in the same list, so the same account is the same object, which the
    // comparison below relies on.
    const [from, to] = [data.aoutid, data.ainid].map(aid => accounts.find(row => String(row.aid) === text(aid)))
    if (!from || !to) throw new Refusal('账户不存在或已被删除')
    if (from === to) throw new Refusal('转出账户与转入账户不能相同')
    const money = text(data.money).trim()
    // Zero fits the pattern, so it is ruled out separately.
    if (!MONEY.test(money) || !Number(money)) throw new Refusal('转账金额不正确')
    // Compared in whole cents, so that fractions can't tip the result. The entire balance may be
    // moved.
    if (cents(Number(money)) > cents(from._total)) throw new Refusal(`“${from.afullname}”余额不足`)
    const bill = newBill(FundTransfer, {
      status: Posted, billdate: dayText(state.now()), createtime: timeText(state.now()), cid: operator.cid, cfullname: operator.fullname, opid: operator.cid,
      aid1: from.aid, afullname1: from.afullname, aid2: to.aid, afullname2: to.afullname,
      totalmoney: yuan(cents(Number(money))), remark: text(data.remark),
    }, [])
    // The totals must be in the header before the bill is filed.
    Object.assign(bill.header, totalsOf(bill))
    const { billid, billcode } = fileBill(company, bill).header
    return { billid, billcode }
  },

  /** The products on a bill that a statement lists. */
  'qx.erp.bll.report.reportmanager.getgoodsbybillid'(call) {
    const { billid } = call.data
    // The request has only an id, but `findBill` wants the type too, so that is looked up first.
    const known = call.company.bills.find(({ header }) => header.billid === Number(billid))
    const bill = findBill(call, billid, known?.billtype)
    const { dealers } = billKinds[bill.billtype]!
    // Bills with customers (1) or suppliers (2) need the power for that statement; all others need
    // the power for their own type.
    needView(call, dealers ? statementPowers[dealers] : bill.billtype)
    return {
      data: isGoodsBill(bill)
        ? bill.body0.datasource.map(({ gfullname, mufullname, mqty, mdiscountprice, discountmoney }) =>
            ({ gfullname, ufullname: mufullname, mqty, mdiscountprice, discountmoney }))
        : [],
    }
  },
}
