import type { BillHeader } from '@/core/bills/BillHeader'
import { numberOf } from '@/core/decimals'

/** What is still open of a posted bill. Some companies settle by order, others by account: a bill has figures for both. */
export function settlementOf(header: BillHeader, byOrder: boolean) {
  const [remain, total, settled] = byOrder
    ? [header.jremain, header.jtotal, header.ifsettled]
    : [header.jremain_account, header.jtotal_account, header.ifsettled_account]
  return { remain: numberOf(remain), total: numberOf(total), open: numberOf(remain) !== 0 && numberOf(settled) !== 2 }
}

/** The parameters that open a payment which settles the bill. What a return leaves open has the opposite sign. */
export function paymentFor(header: BillHeader, sign: 1 | -1, byOrder: boolean) {
  const { remain, total } = settlementOf(header, byOrder)
  const { did, dfullname, billid, billtype, billcode, orderbillid, orderbillcode, orderbilltype, billmoney } = header
  const line = {
    cutofftotal: 0,
    frombillid: billid,
    frombilltype: billtype,
    frombillcode: billcode,
    orderbillid,
    orderbillcode,
    orderbilltype,
    jremain: sign * remain,
    jtotal: sign * total,
    billmoney: sign * numberOf(billmoney),
    totalmoney: sign * remain,
  }
  return { isGotoPay: true, backFrom: true, did, dfullname, list: [line] }
}
