import { cents, sumMoney, yuan } from '../money'
import {
  billHeader, nextBillCode, Posted, Sale, PurchaseReturn, type Bill, type BillHeader, type GoodsLine,
} from './bills'
import type { Company } from './company'
import { mainContact, type Dealer } from './dealers'
import type { Goods, GoodsUnit } from './goods'
import type { Store } from './stores'

const perUnit = (money: number, qty: number) => Math.round(money / qty * 100) / 100

/** A line of goods at a price, without discount or tax. */
export function goodsLine(goods: Goods, unit: GoodsUnit, store: Store, mqty: number, mprice: number, cost: number): GoodsLine {
  const money = yuan(Math.round(cents(mprice) * mqty))
  const costprice = yuan(cents(cost * unit.unitrate))
  return {
    gid: goods.gid, skuid: goods.gid, gcode: goods.code, gfullname: goods.fullname, spec: goods.spec,
    barcode: unit.barcode, imgurl: goods.imgs[0]?.url ?? '',
    muid: unit.uid, mufullname: unit.ufullname, qtyrate: unit.unitrate, mqty, qty: mqty * unit.unitrate,
    mprice, price: perUnit(mprice, unit.unitrate), srcprice: mprice, discount: 100,
    totalmoney: money, discountmoney1: money, mdiscountprice1: mprice,
    tax: 0, taxmoney: 0, taxedmoney: money, mtaxedprice: mprice, discountmoney: money, mdiscountprice: mprice,
    cutofftaxedmoney: 0, cutoffmoney: 0, discountamount: 0, isgift: 0,
    costprice, costmoney: yuan(Math.round(cents(costprice) * mqty)),
    sid: store.sid, sfullname: store.fullname, deal1id: 0, deal2id: 0, remark: '',
  }
}

/** The header's sums over its goods lines. */
export function goodsTotals(billtype: number, lines: GoodsLine[]): Partial<BillHeader> {
  const sum = (field: 'totalmoney' | 'discountmoney' | 'discountmoney1' | 'taxmoney' | 'taxedmoney') =>
    sumMoney(lines.map((line) => line[field]))
  const qty = lines.reduce((total, line) => total + line.mqty, 0)
  return {
    qty, [billtype === Sale || billtype === PurchaseReturn ? 'outqty' : 'inqty']: qty,
    totalmoney: sum('totalmoney'), discountmoney: sum('discountmoney'), discountmoney1: sum('discountmoney1'),
    taxmoney: sum('taxmoney'), taxedmoney: sum('taxedmoney'), billmoney: sum('taxedmoney'),
  }
}

export function dealerFields(dealer: Dealer): Partial<BillHeader> {
  const contact = mainContact(dealer)
  return {
    did: dealer.did, dfullname: dealer.fullname,
    contactor: contact?.name ?? '', phone: contact?.mobile ?? '', addr: contact?.address ?? '',
  }
}

/** Gives the bill its id and number and puts it into the books. */
export function fileBill<Line extends Bill['body0']['datasource'][number]>(
  company: Company, billtype: number, header: Partial<BillHeader> & { billdate: string }, lines: Line[],
) {
  const bill = {
    billtype,
    header: billHeader(billtype, {
      billid: company.bills.reduce((last, { header: { billid } }) => Math.max(last, billid), 1000) + 1,
      billcode: nextBillCode(company.bills, billtype, header.billdate), status: Posted, ...header,
    }),
    body0: { datasource: lines },
  }
  company.bills.push(bill as Bill)
  return bill
}
