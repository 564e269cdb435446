import type { BillDocument } from '@/core/bills/BillDocument'
import { Request } from './request'
import { serverArea } from './serverArea'

export interface BillKey { billid: number, billtype: number }

/** One variant of a product in one unit. */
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
  /** The amount as the operator typed it. */
  money: string
  remark: string
}

/** The id of the bill that was stored or made. */
export interface Stored { billid: number }

const manager = serverArea('qx.erp.bll.bill.billbllmanager.')

/** For what is read while a bill is being written, such as prices and scanned products: its save waits for them. */
export const figures = { limit: 20_000 }

export const billService = {
  save: (bill: BillDocument) => manager.store<Stored>('save', bill),
  submit: (bill: BillDocument) => manager.store<Stored>('submit', bill),
  post: (bill: BillDocument) => manager.store<Stored>('post', bill),
  modifyBill: (bill: BillDocument) => manager.store<Stored>('modifybill', bill),
  modifyBillTf: (bill: BillDocument) => manager.store<Stored>('modifybilltf', bill),

  deleteBill: (billid: number, billtype: number) => manager.store('deletebill', { billid, billtype }),
  deleteBillTf: (billid: number, billtype: number) => manager.store('deletebilltf', { billid, billtype }),
  // The server spells this method so.
  cancelBill: (billid: number, billtype: number) => manager.store('canclebill', { billid, billtype }),

  transferMoney: (transfer: FundTransfer) => manager.store('transfermoney', transfer),

  copyBill: (bill: BillKey) => manager.store<Stored>('copybill', bill),
  getFullData: <Line = object>(bill: BillKey) => manager.post<BillDocument<Line>>('getfulldata', bill),
  /** A return of a posted bill, prepared and not stored. */
  createReturnBill: <Line = object>(frombillid: number, frombilltype: number) =>
    manager.post<BillDocument<Line>>('createreturnbill', { frombillid, frombilltype }),
  /** The delivery or the goods receipt of what an order still has open, not stored yet. */
  createBizBill: <Line = object>(order: BillKey) => manager.post<BillDocument<Line>>('createbizbill', order),

  /** What a customer owes (`ysyf` 0), or what a supplier is owed (1). */
  getDealerArapInfo: (data: { did: number, ysyf: 0 | 1 }) =>
    Request.post<DealerArap | undefined>(`qx.erp.bll.bill.arapbll.${data.ysyf ? 'getaptotal' : 'getartotal'}`, data, figures),
  getGoodsPriceList: (data: { did?: number, sid?: number, billtype: number, goods: GoodsKey[] }) =>
    Request.post<{ pricelist?: Record<string, GoodsPrice> } | undefined>('qx.erp.bll.bas.goods.getgoodspricelist', data, figures),
  getGoodsStoreDealQty: (data: { sid?: number, billtype: number, ginfos: GoodsKey[] }) =>
    Request.post<Record<string, StoreQty> | undefined>('qx.erp.bll.bas.goods.getqtylistbygoods', data, figures),

  /** Turns down an order from the online shop. */
  cancelShopOrder: (data: BillKey & { billcode?: string, reason: string, profileid?: number | string }) =>
    manager.store('CancelSaleOrder_tf', data),
  /** Makes a sale bill of an order from the online shop. */
  receiveShopOrder: (data: BillKey & { fromsys: 1 }) => manager.store<Stored>('receiveorder', data),

  printLog: (data: { billid: number }) => manager.post('printlog', data),
}
