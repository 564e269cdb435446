/*
 * Builds the lines and header sums of bills and files finished bills in a company's books. The
 * functions for lines, dealers and totals only return new values, which a caller puts together
 * into a header and lines for fileBill(). That one changes its arguments: it raises the company's
 * last bill id, numbers the goods lines in place and appends the bill.
 */
import { cents, sumMoney, sumQty, tidyQty, toMoney, yuan } from '../money'
import {
  billHeader, billKinds, blankGoodsLine, isGoodsBill, nextBillCode, Posted, type Bill, type BillHeader, type BillLine, type GoodsLine,
} from './bills'
import type { Company } from './company'
import { mainContact, type Dealer } from './dealers'
import { variants, type Goods, type GoodsUnit } from './goods'
import { skuId } from './sku'
import type { Store } from './stores'

/** What a line says of its goods, whoever wrote it. */
export function goodsFields(goods: Goods, unit: GoodsUnit, deal1id = 0, deal2id = 0) {
  // A combination that the goods don't have still gives a line, with its ids kept and its names
  // left blank.
  const { deal1name, deal2name } = variants(goods).find((row) => row.deal1id === deal1id && row.deal2id === deal2id)
    ?? { deal1name: '', deal2name: '' }
  return {
    gid: goods.gid, skuid: skuId({ gid: goods.gid, deal1id, deal2id }), gcode: goods.code, gfullname: goods.fullname,
    spec: goods.spec, imgurl: goods.imgs[0]?.url ?? '', muid: unit.uid, mufullname: unit.ufullname, qtyrate: unit.unitrate,
    deal1id, deal1name, deal2id, deal2name,
  }
}

export type Variant = { deal1id: number, deal2id: number }

/** A line of goods at a price, without discount or tax. */
export function goodsLine(
  goods: Goods, unit: GoodsUnit, store: Store, mqty: number, mprice: number, cost: number, variant?: Variant,
): GoodsLine {
  // Rounded to a whole cent once, for the line as a whole: 1.5 at a price of 2.55 are 382.5 cents,
  // which become 3.83. As there is no discount or tax, the other sums below repeat this amount.
  const money = yuan(Math.round(cents(mprice) * mqty))
  return {
    ...blankGoodsLine(), ...goodsFields(goods, unit, variant?.deal1id, variant?.deal2id),
    barcode: unit.barcode, mqty, qty: tidyQty(mqty * unit.unitrate),
    mprice, price: toMoney(mprice / unit.unitrate), srcprice: mprice, totalmoney: money, discountmoney1: money, mdiscountprice1: mprice,
    taxedmoney: money, mtaxedprice: mprice, discountmoney: money, mdiscountprice: mprice,
    ...lineCost(cost, unit.unitrate, mqty), sid: store.sid, sfullname: store.fullname,
  }
}

/**
 * `cost` is for one base unit. With 12 to a box and a cost of 4, a box costs 48 and two boxes 96.
 * The sum is taken from the cost price as it stands on the line, so that the two agree.
 */
export function lineCost(cost: number, qtyrate: number, mqty: number) {
  const costprice = toMoney(cost * qtyrate)
  return { costprice, costmoney: toMoney(costprice * mqty) }
}

/** What was counted, and by how much more or less than the books hold. */
export function countTotals(lines: GoodsLine[]): Partial<BillHeader> {
  // Surplus and shortage are summed apart and don't cancel out: differences of 3, -2 and -1 give 3
  // in and 3 out, both as positive numbers.
  const differences = lines.map((line) => line.offsetqty)
  return {
    qty: sumQty(lines.map((line) => line.mqty)),
    offsetinqty: sumQty(differences.filter((qty) => qty > 0)), offsetoutqty: sumQty(differences.filter((qty) => qty < 0).map((qty) => -qty)),
  }
}

/** The header's sums over its goods lines. */
export function goodsTotals(billtype: number, lines: GoodsLine[]): Partial<BillHeader> {
  const sum = (field: 'totalmoney' | 'discountmoney' | 'discountmoney1' | 'taxmoney' | 'taxedmoney' | 'cutofftaxedmoney') =>
    sumMoney(lines.map((line) => line[field]))
  const qty = sumQty(lines.map((line) => line.mqty))
  const cutoff = sum('cutofftaxedmoney')
  // The quantity is also entered as going out or coming in, by the store that the kind of bill
  // names. `billtype` must therefore be a key of `billKinds`.
  return {
    qty, [billKinds[billtype]!.store === 'sout' ? 'outqty' : 'inqty']: qty,
    totalmoney: sum('totalmoney'), discountmoney: sum('discountmoney'), discountmoney1: sum('discountmoney1'),
    taxmoney: sum('taxmoney'), taxedmoney: sum('taxedmoney'), billmoney: sum('taxedmoney'),
    cutofftaxedmoney: cutoff, cutoffmoney: cutoff,
  }
}

/** The line for part of its quantity, with that part of the money: parts taken one after the other add up to the whole. */
export function partOfLine(line: GoodsLine, taken: number, mqty: number): GoodsLine {
  // Takes the difference between two running totals instead of rounding each part by itself. For
  // 10.00 over a quantity of 3, the totals are 3.33, 6.67 and 10.00, so the parts get 3.33, 3.34
  // and 3.33. This works only if `taken` is the sum of the parts before this one, in the line's
  // own unit.
  const share = (field: 'totalmoney' | 'discountmoney1' | 'discountmoney' | 'taxedmoney' | 'cutofftaxedmoney' | 'costmoney') => {
    const upTo = (qty: number) => cents(line[field] * (line.mqty ? qty / line.mqty : 0))
    return yuan(upTo(taken + mqty) - upTo(taken))
  }
  const [discountmoney1, discountmoney, taxedmoney] = [share('discountmoney1'), share('discountmoney'), share('taxedmoney')]
  // The reduction, and the tax below, are worked out from the shares already rounded. Shared out
  // by themselves, they could differ by a cent from the sums on the same line.
  const reduction = yuan(cents(discountmoney1) - cents(discountmoney))
  return {
    ...line, mqty, qty: tidyQty(mqty * line.qtyrate), totalmoney: share('totalmoney'), discountmoney1, discountmoney, taxedmoney,
    taxmoney: yuan(cents(taxedmoney) - cents(discountmoney)), cutofftaxedmoney: share('cutofftaxedmoney'),
    discountamount: reduction, cutoffmoney: reduction, costmoney: share('costmoney'),
  }
}

export function dealerFields(dealer: Dealer): Partial<BillHeader> {
  const contact = mainContact(dealer)
  return {
    did: dealer.did, dfullname: dealer.fullname,
    contactor: contact?.name ?? '', phone: contact?.mobile ?? '', addr: contact?.address ?? '',
  }
}

/**
 * The room for ids within a bill: the lines of bill 12 count from 120001, and dividing by this
 * number leads back to the bill. This holds for up to 9,999 ids per bill.
 */
const LINES = 10_000

/** Gives each line an id of its own, by which later bills name it. */
export function numberLines(billid: number, lines: GoodsLine[]) {
  const isOwn = (id: number) => Math.floor(id / LINES) === billid
  // Starts after the highest id that the bill already uses, so that a new id can't meet one that
  // stays. In bill 12, lines with 120002, 50001 and 120002 again end up as 120002, 120003 and
  // 120004.
  let last = Math.max(billid * LINES, ...lines.map((line) => line.billdetailid).filter(isOwn))
  const taken = new Set<number>()
  for (const line of lines) {
    if (!isOwn(line.billdetailid) || taken.has(line.billdetailid)) line.billdetailid = ++last
    taken.add(line.billdetailid)
  }
}

/** Gives the bill its id and number and puts it into the books. */
export function fileBill(
  company: Company, billtype: number, header: Partial<BillHeader> & { billdate: string }, lines: BillLine[],
): Bill {
  // The id is used up before the bill is built, because both the header and the line ids need it.
  const billid = ++company.lastbillid
  const bill: Bill = {
    billtype,
    header: billHeader(billtype, {
      billid, billcode: nextBillCode(company.bills, billtype, header.billdate), status: Posted, ...header,
    }),
    body0: { datasource: lines },
  }
  // Lines copied from another bill still carry that bill's ids and get new ones here. The bill
  // holds the caller's own array, so the caller's lines change with it.
  if (isGoodsBill(bill)) numberLines(billid, bill.body0.datasource)
  company.bills.push(bill)
  return bill
}
