/** The types of bills, by the codes that they have in calls (`billtype`). */
export const Sale = 604
export const Delivery = 601
export const SaleReturn = 602
export const Purchase = 504
export const GoodsReceipt = 501
export const PurchaseReturn = 502
export const Transfer = 701
export const StockCheck = 709
export const CustomerPayment = 801
export const SupplierPayment = 802
/** A transfer of money between two accounts of the company. */
export const FundTransfer = 901
export const Cost = 903
export const Income = 904

type Sign = -1 | 0 | 1

interface BillKind {
  name: string
  /** The letters with which the numbers of these bills begin. */
  prefix: string
  /** Whom the bill is for: 1 a customer, 2 a supplier. */
  dealers?: 1 | 2
  /** Which store the header names: the one that the products leave ("sout") or enter ("sin"). Bills without products have none. */
  store?: 'sout' | 'sin'
  /** Whether the bill adds to the stock in the books (1) or takes from it (-1). */
  book: Sign
  /** The same for the stock that really lies in the store. */
  shelf: Sign
  /** Whether the bill raises (1) or lowers (-1) what the customer owes or the supplier is owed. */
  arrears: Sign
  /** Whether money paid on the bill comes in (1) or goes out (-1). */
  money: Sign
}

const kind = (name: string, prefix: string, rest: Partial<BillKind> = {}): BillKind =>
  ({ name, prefix, book: 0, shelf: 0, arrears: 0, money: 0, ...rest })

export const billKinds: Record<number, BillKind> = {
  [Sale]: kind('销售单', 'XS', { dealers: 1, store: 'sout', book: -1, shelf: -1, arrears: 1, money: 1 }),
  [Delivery]: kind('发货单', 'FH', { dealers: 1, store: 'sout', shelf: -1 }),
  [SaleReturn]: kind('销售退货单', 'XT', { dealers: 1, store: 'sin', book: 1, shelf: 1, arrears: -1, money: -1 }),
  [Purchase]: kind('采购单', 'CG', { dealers: 2, store: 'sin', book: 1, shelf: 1, arrears: 1, money: -1 }),
  [GoodsReceipt]: kind('收货单', 'SH', { dealers: 2, store: 'sin', shelf: 1 }),
  [PurchaseReturn]: kind('采购退货单', 'CT', { dealers: 2, store: 'sout', book: -1, shelf: -1, arrears: -1, money: 1 }),
  [Transfer]: kind('调拨单', 'DB', { store: 'sout' }),
  [StockCheck]: kind('盘点单', 'PD', { store: 'sin' }),
  [CustomerPayment]: kind('收款单', 'SK', { dealers: 1, arrears: -1, money: 1 }),
  [SupplierPayment]: kind('付款单', 'FK', { dealers: 2, arrears: -1, money: -1 }),
  [FundTransfer]: kind('转款单', 'ZK'),
  [Cost]: kind('费用单', 'FY', { money: -1 }),
  [Income]: kind('收入单', 'SR', { money: 1 }),
}
