import { BillType } from './BillType'

/** The codes of cost and income bills in the filters of reports, which are not those of the bills themselves. */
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
