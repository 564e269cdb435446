import type { BillLine } from './BillLine'

/** Why the server refuses a bill: the `type` of its reply. */
export const BillErrorType = {
  OrderStock: 'negative_orderstock_error',
  Stock: 'negative_stock_error',
  RealStock: 'negative_realstock_error',
  Credit: 'credtlimit_error',
  LowSalePrice: 'lowsaleprice_error',
  LowDiscount: 'lowdiscount_error',
  SalePrice: 'saleprice_error',
  ZeroPrice: 'zeroprice_error',
  Other: 'error',
} as const

export type BillErrorType = typeof BillErrorType[keyof typeof BillErrorType]

/** The data of a refusal: the refused bill, and the lines for which it was refused. */
export interface BillRefusal {
  header?: { billid?: number, billtype?: number }
  body0?: BillLine[]
}
