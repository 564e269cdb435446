/** The kinds of bills. The code of a kind is also its power code. */
export const BillType = {
  Sale: 604,
  Delivery: 601,
  SaleReturn: 602,
  Purchase: 504,
  GoodsReceipt: 501,
  PurchaseReturn: 502,
  Transfer: 701,
  StockCheck: 709,
  CustomerPayment: 801,
  SupplierPayment: 802,
  Cost: 903,
  Income: 904,
} as const

export type BillType = typeof BillType[keyof typeof BillType]

/** Power codes that hold for bills of every kind. */
export const BillPower = { Modify: 224, Delete: 228 } as const
