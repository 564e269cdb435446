import type { BillDocument } from '@/core/bills/BillDocument'
import request from './request'

export interface BillKey { billid: number, billtype: number }

/** One goods variant in one unit. */
export interface GoodsKey {
  gid?: number
  uid?: number
  skuid?: number
  deal1id?: number
  deal2id?: number
  deal3id?: number
}

export interface GoodsPrice { price?: number, prebuyprice?: number, costprice?: number }
export interface StoreQty { costprice?: number, realqty?: number, real_qty?: number }
export interface DealerArap { total?: number, pretotal?: number, creditlimit?: number }

/** Money that goes from one account to another. */
export interface FundTransfer {
  aoutfullname: string
  aoutid: number | string
  ainfullname: string | null
  ainid: number | string | null
  ainnode: string | null
  /** As it was typed. */
  money: string
  remark: string
}

/** The id of the bill that was stored or made. */
export interface Stored { billid: number }

const MANAGER = 'qx.erp.bll.bill.billbllmanager.'

function manager<T = unknown>(verb: string, data: object) {
  return request.post<T>(MANAGER + verb, data)
}

function storing<T = unknown>(verb: string, data: object) {
  return request.store<T>(MANAGER + verb, data)
}

/** A bill waits for its figures, and its operator for the bill. */
const figures = { limit: 20_000 }

export const billService = {
  save: (bill: BillDocument) => storing<Stored>('save', bill),
  submit: (bill: BillDocument) => storing<Stored>('submit', bill),
  post: (bill: BillDocument) => storing<Stored>('post', bill),
  modifyBill: (bill: BillDocument) => storing<Stored>('modifybill', bill),
  modifyBillTf: (bill: BillDocument) => storing<Stored>('modifybilltf', bill),

  deleteBill: (billid: number, billtype: number) => storing('deletebill', { billid, billtype }),
  deleteBillTf: (billid: number, billtype: number) => storing('deletebilltf', { billid, billtype }),
  // The server spells this method so.
  cancelBill: (billid: number, billtype: number) => storing('canclebill', { billid, billtype }),

  transferMoney: (transfer: FundTransfer) => storing('transfermoney', transfer),

  copyBill: (bill: BillKey) => storing<Stored>('copybill', bill),
  getFullData: <Line = object>(bill: BillKey) => manager<BillDocument<Line>>('getfulldata', bill),
  /** A return of a posted bill, prepared and not stored. */
  createReturnBill: <Line = object>(frombillid: number, frombilltype: number) =>
    manager<BillDocument<Line>>('createreturnbill', { frombillid, frombilltype }),
  /** The delivery or the goods receipt of what an order still has open, not stored yet. */
  createBizBill: <Line = object>(order: BillKey) => manager<BillDocument<Line>>('createbizbill', order),

  /** What a customer owes (`ysyf` 0), or what a supplier is owed (1). */
  getDealerArapInfo: (data: { did: number, ysyf: 0 | 1 }) =>
    request.post<DealerArap | undefined>(`qx.erp.bll.bill.arapbll.${data.ysyf ? 'getaptotal' : 'getartotal'}`, data, figures),
  getGoodsPriceList: (data: { did?: number, sid?: number, billtype: number, goods: GoodsKey[] }) =>
    request.post<{ pricelist?: Record<string, GoodsPrice> } | undefined>('qx.erp.bll.bas.goods.getgoodspricelist', data, figures),
  getGoodsStoreDealQty: (data: { sid?: number, billtype: number, ginfos: GoodsKey[] }) =>
    request.post<Record<string, StoreQty> | undefined>('qx.erp.bll.bas.goods.getqtylistbygoods', data, figures),

  /** Turns down an order from the online shop. */
  cancelShopOrder: (data: BillKey & { billcode?: string, reason: string, profileid?: number | string }) =>
    storing('CancelSaleOrder_tf', data),
  /** Makes a sale bill of an order from the online shop. */
  receiveShopOrder: (data: BillKey & { fromsys: 1 }) => storing<Stored>('receiveorder', data),

  printLog: (data: { billid: number }) => manager('printlog', data),
}
