import { billKinds, CustomerPayment, SupplierPayment } from './billkinds'

export * from './billkinds'

export const Draft = 10
export const Waiting = 11
export const Cancelled = 19
export const Posted = 20

/** A product on a bill. Quantities are in the line's unit, only `qty` is in base units. */
export const blankGoodsLine = () => ({
  billdetailid: 0,
  /** On a delivery, a goods receipt or a return: the line of the sale or purchase that it belongs to. */
  frombilldetailid: 0,
  gid: 0, skuid: 0, gcode: '', gfullname: '', spec: '', barcode: '', imgurl: '',
  deal1id: 0, deal1name: '', deal2id: 0, deal2name: '',
  muid: 0, mufullname: '', qtyrate: 1, mqty: 0, qty: 0,
  mprice: 0, price: 0, srcprice: 0, discount: 100, totalmoney: 0, discountmoney1: 0, mdiscountprice1: 0,
  tax: 0, taxmoney: 0, taxedmoney: 0, mtaxedprice: 0, discountmoney: 0, mdiscountprice: 0,
  cutofftaxedmoney: 0, cutoffmoney: 0, discountamount: 0, isgift: 0, costprice: 0, costmoney: 0,
  sid: 0, sfullname: '', remark: '',
  /** On a stock check: the stock in the books, and by how much the counted stock is higher or (below 0) lower. */
  paperqty: 0, offsetqty: 0,
})
export type GoodsLine = ReturnType<typeof blankGoodsLine>

/** A bill that a receipt or payment settles, and the money that is settled: below 0 for a return. */
export const blankSettlementLine = () => ({
  frombillid: 0, frombilltype: 0, frombillcode: '', orderbillid: 0, orderbilltype: 0, orderbillcode: '',
  billmoney: 0, jremain: 0, totalmoney: 0, cutofftotal: 0,
})
export type SettlementLine = ReturnType<typeof blankSettlementLine>

/** A fee on a cost bill, or an income on an income bill. */
export const blankFeeLine = () => ({ aid: 0, code: '', afullname: '', totalmoney: 0 })
export type FeeLine = ReturnType<typeof blankFeeLine>

const blankHeader = () => ({
  billid: 0, billtype: 0, billcode: '', status: Draft, billdate: '', createtime: '', fromsys: 0, profileid: '',
  remark: '', attachment: '', print_count: 0,
  /** The operator who wrote the bill. If it is 0, as on bills of the starting data, the handler (`cid`) counts as the writer. */
  opid: 0,
  did: 0, dfullname: '', contactor: '', phone: '', addr: '', cid: 0, cfullname: '',
  soutid: 0, soutfullname: '', sinid: 0, sinfullname: '',
  aid1: 0, afullname1: '', money1: 0, aid2: 0, afullname2: '', money2: 0,
  qty: 0, outqty: 0, inqty: 0, offsetinqty: 0, offsetoutqty: 0,
  totalmoney: 0, discountmoney: 0, discountmoney1: 0, taxmoney: 0, taxedmoney: 0, billmoney: 0, discount: 100,
  cutofftaxedmoney: 0, cutoffmoney: 0,
  /**
   * Fees of a sale. With `feecarrier` 0 the company bears them: it pays `afmoney` from the account `feeaid`. Otherwise the
   * customer does, and they are part of `billmoney`.
   */
  feecarrier: 0, feemoney: 0, feeaid: 0, feeaccountname: '', afmoney: 0,
  /** What the customer owed, or the supplier was owed, before this bill. */
  oldarap: 0, oldprearap: 0, creditlimit: 0, artotal: 0, aptotal: 0,
  frombillid: 0, frombillcode: '', orderbillid: 0, orderbillcode: '', orderbilltype: 0, isreturn: 0,
})
export type BillHeader = ReturnType<typeof blankHeader>

export const billHeader = (billtype: number, header: Partial<BillHeader>): BillHeader =>
  ({ ...blankHeader(), billtype, ...header })

export type BillLine = GoodsLine | SettlementLine | FeeLine

export type Bill<Line = BillLine> = {
  billtype: number
  header: BillHeader
  body0: { datasource: Line[] }
  /** The products are delivered or received later, by separate bills. */
  bydelivery?: boolean
  /** An operator has set a new cost for the products. It replaces their average cost from this bill on. */
  setscost?: boolean
}

export const newBill = (billtype: number, header: Partial<BillHeader>, lines: BillLine[]): Bill =>
  ({ billtype, header: billHeader(billtype, header), body0: { datasource: lines } })

export const isGoodsBill = (bill: Bill): bill is Bill<GoodsLine> => !!billKinds[bill.billtype]?.store

export const isSettlement = (bill: Bill): bill is Bill<SettlementLine> =>
  bill.billtype === CustomerPayment || bill.billtype === SupplierPayment

export const isPosted = (bill: Bill) => bill.header.status === Posted

/** The posted bills of these types from `begindate` to `enddate`, both included. A missing date leaves that end open. */
export const postedBetween = (bills: Bill[], billtypes: number[], begindate = '', enddate = '') =>
  bills.filter(bill => billtypes.includes(bill.billtype) && isPosted(bill)
    && bill.header.billdate >= begindate && (!enddate || bill.header.billdate <= enddate))
