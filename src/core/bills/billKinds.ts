import { BillType } from './BillType'

interface StoreField { id: 'soutid' | 'sinid' | 'sid', name: 'soutfullname' | 'sinfullname' | 'sfullname' }

export type SaveAction = 'draft' | 'submit' | 'post'

/** What depends on the type of a bill. */
export interface BillKind {
  title: string
  /** View name of the bill page. */
  page: string
  /** View name of the list of such bills. */
  history: string
  dealer?: 'customer' | 'supplier'
  /** The header fields that hold the store of a bill with one store. */
  store?: StoreField
  /** If the company has only one store, a new bill takes it. */
  defaultStore?: true
  /** Such bills are only made from an order: operators can't start one, nor add or remove products. */
  fromOrder?: true
  /** Lines take the company's default tax and discount for sales or for purchases. */
  taxGroup?: 'sale' | 'buy'
  /** How the unpaid amount moves the dealer's balance. */
  sign: 1 | -1
  /** Whether the operator takes money or pays it, on bills that move money. */
  payment?: '收款' | '付款'
  shareText: string
  /** The service operations that delete and change a posted bill. */
  deletePosted: 'cancelBill' | 'deleteBillTf'
  modifyPosted: 'modifyBill' | 'modifyBillTf' | 'post'
  /** The ways to store a draft that the page offers. */
  saveActions: readonly SaveAction[]
  /** The text of the button that submits or posts. */
  postText: '提单' | '记账'
}

const out: StoreField = { id: 'soutid', name: 'soutfullname' }
const into: StoreField = { id: 'sinid', name: 'sinfullname' }

const usual = {
  sign: 1,
  shareText: '分享了一张单据',
  deletePosted: 'cancelBill',
  modifyPosted: 'post',
  saveActions: ['draft', 'post'],
  postText: '提单',
} as const

const order = { modifyPosted: 'modifyBill', saveActions: ['draft', 'submit'] } as const
const fromOrder = { fromOrder: true, saveActions: ['post'] } as const
const replaced = { deletePosted: 'deleteBillTf', modifyPosted: 'modifyBillTf' } as const

const sale = { ...usual, dealer: 'customer', taxGroup: 'sale', payment: '收款' } as const
const buy = { ...usual, dealer: 'supplier', taxGroup: 'buy', payment: '付款' } as const

const kinds: Record<BillType, BillKind> = {
  [BillType.Sale]: { ...sale, ...order, title: '销售单', page: 'saleorderdraft', history: 'saleorderhistory', store: out, defaultStore: true, shareText: '分享了一张销售单' },
  [BillType.Delivery]: { ...sale, ...fromOrder, title: '发货单', page: 'salebill', history: 'salebillhistory', store: out },
  [BillType.SaleReturn]: { ...sale, title: '销售退货单', page: 'salereturns', history: 'salereturnshistory', store: into, defaultStore: true, sign: -1, payment: '付款', shareText: '分享了一张销售退货单' },
  [BillType.Purchase]: { ...buy, ...order, title: '采购单', page: 'buyorderdraft', history: 'buyorderdrafthistory', store: into, defaultStore: true, shareText: '分享了一张采购单' },
  [BillType.GoodsReceipt]: { ...buy, ...fromOrder, title: '收货单', page: 'buybill', history: 'buybillhistory', store: into },
  [BillType.PurchaseReturn]: { ...buy, title: '采购退货单', page: 'buyreturns', history: 'buyreturnshistory', store: out, defaultStore: true, sign: -1, payment: '收款', shareText: '分享了一张采购退货单单' },
  [BillType.Transfer]: { ...usual, ...replaced, title: '调拨单', page: 'stockallocationbill', history: 'stockallocationhistory' },
  [BillType.StockCheck]: { ...usual, ...replaced, title: '盘点单', page: 'stockcheck', history: 'stockcheckhistory', store: into, defaultStore: true, postText: '记账' },
  [BillType.CustomerPayment]: { ...usual, title: '收款单', page: 'paybycustomer', history: 'paybycustomerhistory', payment: '收款', dealer: 'customer' },
  [BillType.SupplierPayment]: { ...usual, title: '付款单', page: 'payforsupplier', history: 'payforsupplierhistory', payment: '付款', dealer: 'supplier', postText: '记账' },
  [BillType.Cost]: { ...usual, ...replaced, title: '费用单', page: 'costbill', history: 'costbillhistory', payment: '付款' },
  [BillType.Income]: { ...usual, ...replaced, title: '收入单', page: 'otherincome', history: 'otherincomehistory', payment: '收款' },
}

export function billKind(billtype: BillType): BillKind
/** Codes from outside may name no bill that has a page. */
export function billKind(billtype: unknown): BillKind | undefined
export function billKind(billtype: unknown): BillKind | undefined {
  return (kinds as Record<string, BillKind | undefined>)[String(billtype)]
}
