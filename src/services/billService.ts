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

/** The id of the bill that was stored or made. */
type Stored = { billid: number }

const MANAGER = 'qx.erp.bll.bill.billbllmanager.'

function manager<T = unknown>(verb: string, data: object) {
  return request.post<T>(MANAGER + verb, data)
}

export const billService = {
  save: (bill: BillDocument) => manager<Stored>('save', bill),
  submit: (bill: BillDocument) => manager<Stored>('submit', bill),
  post: (bill: BillDocument) => manager<Stored>('post', bill),
  modifyBill: (bill: BillDocument) => manager<Stored>('modifybill', bill),
  modifyBillTf: (bill: BillDocument) => manager<Stored>('modifybilltf', bill),

  deleteBill: (billid: number, billtype: number) => manager('deletebill', { billid, billtype }),
  deleteBillTf: (billid: number, billtype: number) => manager('deletebilltf', { billid, billtype }),
  // The server spells this method so.
  cancelBill: (billid: number, billtype: number) => manager('canclebill', { billid, billtype }),

  copyBill: (bill: BillKey) => manager<Stored>('copybill', bill),
  getFullData: <Line = object>(bill: BillKey) => manager<BillDocument<Line>>('getfulldata', bill),
  /** A return of a posted bill, prepared and not stored. */
  createReturnBill: <Line = object>(frombillid: number, frombilltype: number) =>
    manager<BillDocument<Line>>('createreturnbill', { frombillid, frombilltype }),
  /** The delivery or the goods receipt of what an order still has open, not stored yet. */
  createBizBill: <Line = object>(order: BillKey) => manager<BillDocument<Line>>('createbizbill', order),

  /** What a customer owes (`ysyf` 0), or what a supplier is owed (1). */
  getDealerArapInfo: (data: { did: number, ysyf: 0 | 1 }) =>
    request.post<DealerArap | undefined>(`qx.erp.bll.bill.arapbll.${data.ysyf ? 'getaptotal' : 'getartotal'}`, data),
  getGoodsPriceList: (data: { did?: number, sid?: number, billtype: number, goods: GoodsKey[] }) =>
    request.post<{ pricelist?: Record<string, GoodsPrice> } | undefined>('qx.erp.bll.bas.goods.getgoodspricelist', data),
  getGoodsStoreDealQty: (data: { sid?: number, billtype: number, ginfos: GoodsKey[] }) =>
    request.post<Record<string, StoreQty> | undefined>('qx.erp.bll.bas.goods.getqtylistbygoods', data),

  /** Turns down an order from the online shop. */
  cancelShopOrder: (data: BillKey & { billcode?: string, reason: string, profileid?: number | string }) =>
    manager('CancelSaleOrder_tf', data),
  /** Makes a sale bill of an order from the online shop. */
  receiveShopOrder: (data: BillKey & { fromsys: 1 }) => manager<Stored>('receiveorder', data),

  createBillCode: (data: object) => manager('createbillcode', data),
  takeOrSendBillDelivery: (billid: number, billtype: number) => manager('takeorsendbilldelivery', { billid, billtype }),

  printLog: (data: { billid: number }) => manager('printlog', data),
}
