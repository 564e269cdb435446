/** Kinds of bills by their codes. */
export const Sale = 604
export const SaleReturn = 602
export const Purchase = 504
export const PurchaseReturn = 502
export const Transfer = 701
export const StockCheck = 709
export const Receipt = 801
export const Payment = 802
export const Cost = 903
export const Income = 904

export const Draft = 10
export const Waiting = 11
export const Cancelled = 19
export const Posted = 20

/** A goods line. Quantities count in the line's unit, `qty` alone in the base unit. */
export type GoodsLine = {
  gid: number
  skuid: number
  gcode: string
  gfullname: string
  spec: string
  barcode: string
  imgurl: string
  muid: number
  mufullname: string
  qtyrate: number
  mqty: number
  qty: number
  mprice: number
  price: number
  srcprice: number
  discount: number
  totalmoney: number
  discountmoney1: number
  mdiscountprice1: number
  tax: number
  taxmoney: number
  taxedmoney: number
  mtaxedprice: number
  discountmoney: number
  mdiscountprice: number
  cutofftaxedmoney: number
  cutoffmoney: number
  discountamount: number
  isgift: number
  costprice: number
  costmoney: number
  sid: number
  sfullname: string
  deal1id: number
  deal2id: number
  remark: string
  /** On a stock check: what was counted more (or less) than the books held. */
  offsetqty?: number
}

/** What a receipt or payment settles of one open bill. */
export type SettlementLine = {
  frombillid: number
  frombilltype: number
  frombillcode: string
  billmoney: number
  jremain: number
  totalmoney: number
  cutofftotal: number
}

/** One fee or income of a cost or income bill. */
export type FeeLine = {
  aid: number
  code: string
  afullname: string
  totalmoney: number
}

export type BillHeader = {
  billid: number
  billtype: number
  billcode: string
  status: number
  billdate: string
  createtime: string
  fromsys: number
  remark: string
  print_count: number
  did: number
  dfullname: string
  contactor: string
  phone: string
  addr: string
  cid: number
  cfullname: string
  soutid: number
  soutfullname: string
  sinid: number
  sinfullname: string
  aid1: number
  afullname1: string
  money1: number
  aid2: number
  afullname2: string
  money2: number
  /** Taken from what the dealer had paid in advance. */
  money3: number
  qty: number
  outqty: number
  inqty: number
  totalmoney: number
  discountmoney: number
  discountmoney1: number
  taxmoney: number
  taxedmoney: number
  billmoney: number
  discount: number
  cutofftaxedmoney: number
  cutoffmoney: number
  feecarrier: number
  feemoney: number
  frombillid: number
  frombillcode: string
  orderbillid: number
  orderbillcode: string
  isreturn: number
  attachment: string
}

export type Bill<Line = GoodsLine | SettlementLine | FeeLine> = {
  billtype: number
  header: BillHeader
  body0: { datasource: Line[] }
}

export const isGoodsBill = (bill: Bill): bill is Bill<GoodsLine> =>
  [Sale, SaleReturn, Purchase, PurchaseReturn, Transfer, StockCheck].includes(bill.billtype)

export const isSettlement = (bill: Bill): bill is Bill<SettlementLine> =>
  bill.billtype === Receipt || bill.billtype === Payment

export const isPosted = (bill: Bill) => bill.header.status === Posted

const codePrefixes: Record<number, string> = {
  604: 'XS', 602: 'XT', 504: 'CG', 502: 'CT', 701: 'DB', 709: 'PD', 801: 'SK', 802: 'FK', 903: 'FY', 904: 'SR',
}

/** Numbered by day and kind: "XS20261225-003". */
export function nextBillCode(bills: Bill[], billtype: number, billdate: string) {
  const start = `${codePrefixes[billtype] ?? billtype}${billdate.replaceAll('-', '')}-`
  const numbers = bills.map((bill) => bill.header.billcode)
    .filter((code) => code.startsWith(start)).map((code) => Number(code.slice(start.length)))
  return start + String(Math.max(0, ...numbers) + 1).padStart(3, '0')
}

export function billHeader(billtype: number, header: Partial<BillHeader>): BillHeader {
  return {
    billid: 0, billtype, billcode: '', status: Draft, billdate: '', createtime: '', fromsys: 0, remark: '', print_count: 0,
    did: 0, dfullname: '', contactor: '', phone: '', addr: '', cid: 0, cfullname: '',
    soutid: 0, soutfullname: '', sinid: 0, sinfullname: '',
    aid1: 0, afullname1: '', money1: 0, aid2: 0, afullname2: '', money2: 0, money3: 0,
    qty: 0, outqty: 0, inqty: 0, totalmoney: 0, discountmoney: 0, discountmoney1: 0, taxmoney: 0, taxedmoney: 0,
    billmoney: 0, discount: 100, cutofftaxedmoney: 0, cutoffmoney: 0, feecarrier: 0, feemoney: 0,
    frombillid: 0, frombillcode: '', orderbillid: 0, orderbillcode: '', isreturn: 0, attachment: '', ...header,
  }
}
