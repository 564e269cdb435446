import { BillType } from './BillType'

/** Filters of reports know cost and income bills by other codes than the bills themselves have. */
export const ReportedType = { Cost: 10008, Income: 903 } as const

const ANY = -1
const sales = [BillType.Sale, BillType.SaleReturn]
const purchases = [BillType.Purchase, BillType.PurchaseReturn]
const receipts = [BillType.CustomerPayment, ReportedType.Income]
const payments = [BillType.SupplierPayment, ReportedType.Cost]

/** The types of bills among which an operator may choose in the filter of a report. */
export const reportedTypes = {
  sales: [ANY, ...sales],
  purchases: [ANY, ...purchases],
  received: [ANY, ...sales, ...receipts],
  paid: [ANY, ...purchases, ...payments],
  money: [ANY, ...sales, ...purchases, ...receipts, ...payments],
}
