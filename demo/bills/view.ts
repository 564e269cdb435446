/*
 * Turns a bill into the record that its page shows: the stored fields, overlaid with figures
 * worked out from the company's books at the moment of the call. `viewBill` looks the bill up and
 * checks the right to see it, while `fullData` checks nothing and also takes bills that aren't
 * stored yet, such as a new delivery or return. From there the header goes through `figures`, and
 * the lines go through a function chosen by the kind of bill. The results are copies, so the bill
 * itself stays as it was.
 */
import { arrearsMoved, balances, Settlements } from '../books/arrears'
import { FollowUps, storeOf } from '../books/followups'
import { Ledger } from '../books/ledger'
import type { Fields } from '../fields'
import { unitList } from '../kinds/goodsrows'
import { needView, type Call } from '../method'
import { cents, tidyQty, yuan } from '../money'
import {
  billKinds, Delivery, Draft, GoodsReceipt, isGoodsBill, isPosted, isSettlement, Posted, Purchase, Sale, type Bill, type GoodsLine,
  type SettlementLine,
} from '../records/bills'
import { asTraded, pictureOf, type Goods, type GoodsUnit } from '../records/goods'
import { seesCost } from '../records/staff'
import { findBill } from './booking'

/** The bill that the call names, for whoever may see its type. */
export function viewBill(call: Call) {
  const bill = findBill(call, call.data.billid, call.data.billtype)
  // The right depends on the type of the bill that was found, so the lookup has to come first.
  needView(call, bill.billtype)
  return fullData(call, bill)
}

/** A bill as its page reads it, with how far it is paid and delivered by now. */
export function fullData(call: Call, bill: Bill) {
  const { billtype, header, body0 } = bill
  // The figures are spread after the stored header, so they replace fields of the same name.
  return {
    billtype, header: { ...header, ...figures(call, bill) },
    body0: { datasource: isGoodsBill(bill) ? goodsLines(call, bill) : isSettlement(bill) ? settlementLines(call, bill) : body0.datasource },
  }
}

function figures({ company }: Call, bill: Bill): Fields {
  const { header, billtype } = bill
  // Only a draft gets the present balance here; a settlement with another status keeps what its
  // header holds.
  if (isSettlement(bill) && header.status === Draft) {
    const owed = balances(company).get(header.did) ?? 0
    return { artotal: owed, aptotal: owed }
  }
  if (!isGoodsBill(bill) || !billKinds[billtype]!.dealers) return {}
  // With 100 on the bill, 30 paid on it and 20 settled later, `jremain` is 50, `jtotal` 50 and
  // `ifsettled` 1.
  const { jremain, jtotal, ifsettled } = new Settlements(company).of(bill)
  const { posted, open, ifposted } = new FollowUps(company).ofOrder(bill)
  const side = billKinds[billtype]!.store === 'sout' ? 'out' : 'in'
  // A draft starts from today's balance, which can still change; other bills keep the balance in
  // their header.
  const oldarap = header.status === Draft ? balances(company).get(header.did) ?? 0 : header.oldarap
  // `arrearsMoved` gives 0 for bills that aren't posted, so a copy marked as posted shows what a
  // draft would move.
  const billarap = yuan(arrearsMoved({ ...bill, header: { ...header, status: Posted } }))
  return {
    oldarap, billarap, newarap: yuan(cents(oldarap) + cents(billarap)), newprearap: header.oldprearap,
    jremain, jtotal, ifsettled, jremain_account: jremain, jtotal_account: jtotal, ifsettled_account: ifsettled,
    [`posted${side}qty`]: posted, [`canposted${side}qty`]: open, ifposted,
  }
}

function goodsLines({ company, operator }: Call, bill: Bill<GoodsLine>): Fields[] {
  const ledger = new Ledger(company)
  const followUps = new FollowUps(company)
  const showsCost = seesCost(company, operator)
  const { sid, sfullname } = storeOf(bill)
  // Stays undefined for other types, whose lines then get no `canposted` field.
  const open = [Delivery, GoodsReceipt].includes(bill.billtype)
    ? awaiting(company.bills, bill, followUps)
    : [Sale, Purchase].includes(bill.billtype) ? (line: GoodsLine) => followUps.openOf(bill, line) : undefined
  return bill.body0.datasource.map((line) => {
    const { book, shelf } = ledger.stock(line, sid)
    const found = company.goods.find(({ gid }) => gid === line.gid)
    const goods = found && asTraded(found, company.settings)
    const unit = goods?.units.find(({ uid }) => uid === line.muid)
    // Order matters: present names replace the stored ones, and the undefined costs come last to
    // hide those in the line. Stock is divided by the line's own rate, so 24 at a rate of 12 shows
    // as 2.
    return {
      ...line, ...(goods && unit ? namesOf(goods, unit) : {}), sid, sfullname, unitlist: goods ? unitList(goods) : [],
      usedeal1: goods?.deal1s.length ? 1 : 0, usedeal2: goods?.deal2s.length ? 1 : 0,
      realqty: tidyQty(book / line.qtyrate), real_qty: tidyQty(shelf / line.qtyrate),
      ...(open ? { [billKinds[bill.billtype]!.store === 'sout' ? 'canpostedoutqty' : 'canpostedinqty']: open(line) } : {}),
      ...(showsCost ? {} : { costprice: undefined, costmoney: undefined }),
    }
  })
}

/** The product's present names and retail price. The price agreed on the bill stays as it was. */
const namesOf = (goods: Goods, unit: GoodsUnit) => ({
  gcode: goods.code, gfullname: goods.fullname, spec: goods.spec, imgurl: pictureOf(goods), mufullname: unit.ufullname,
  retailprice: unit.retailprice,
})

/** Each line shows what would be open on the bill that it settles without this receipt or payment; for a return below 0. */
function settlementLines({ company: { bills } }: Call, bill: Bill<SettlementLine>): Fields[] {
  // Leaving this bill out keeps its own money from counting: if it settles 40 of 100, the line
  // shows 100, not 60.
  const others = new Settlements({ bills: bills.filter(row => row !== bill) })
  return bill.body0.datasource.map((line) => {
    const from = bills.find(({ header }) => header.billid === line.frombillid)
    return { ...line, jremain: from ? others.of(from).jremain * billKinds[from.billtype]!.arrears : 0 }
  })
}

/** How much each line of a delivery may hold: what is still open on its order and, once posted, what it holds already. */
function awaiting(bills: Bill[], bill: Bill, followUps: FollowUps) {
  const order = bills.find(row => row.header.billid === bill.header.orderbillid)
  const ordered = order && isGoodsBill(order) ? order.body0.datasource : []
  return (line: GoodsLine) => {
    const from = ordered.find(row => row.billdetailid === line.frombilldetailid)
    // A posted line has already used up part of the order, so its quantity is added back: with 6
    // open and 4 on the line, it may hold 10.
    return tidyQty((from ? followUps.openOf(order!, from) : 0) + (isPosted(bill) ? line.mqty : 0))
  }
}
