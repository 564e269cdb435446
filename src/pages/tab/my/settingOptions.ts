/*
 * Holds two fixed lists for the print settings: the menu of printable documents, built from pairs
 * of a type number and a name, and the paper sizes with their `papertype` numbers.
 */
import { BillType } from '@/core/bills/BillType'
import { ConfigType } from '@/core/print/records'

/**
 * `id` is the position in the list, so a pair inserted or moved renumbers the entries behind it.
 * `title` joins the name and "打印设置": "销售单" becomes "销售单打印设置".
 */
export interface PrintMenuEntry { id: number, billtype: number, title: string, configType: number }

/** The bills and statements that can be printed. Each type has its own template. */
export const printMenu: readonly PrintMenuEntry[] = ([
  [BillType.Sale, '销售单'],
  [BillType.Delivery, '发货单'],
  [BillType.SaleReturn, '销售退货单'],
  [BillType.Purchase, '采购单'],
  [BillType.GoodsReceipt, '收货单'],
  [BillType.PurchaseReturn, '采购退货单'],
  [BillType.Transfer, '调拨单'],
  [BillType.StockCheck, '盘点单'],
  [BillType.CustomerPayment, '收款单'],
  [BillType.SupplierPayment, '付款单'],
  [BillType.Cost, '费用单'],
  [BillType.Income, '收入单'],
  [2201, '应收对账单'],
  [2211, '应付对账单'],
] as const).map(([billtype, name], id) => ({ id, billtype, title: `${name}打印设置`, configType: ConfigType.Edit }))

export const paperSize = [
  { name: 'A4', papertype: 1 },
  { name: 'A4二等分', papertype: 2 },
  { name: 'A4三等分', papertype: 3 },
  { name: '80mm', papertype: 4 },
  { name: '58mm', papertype: 5 },
] as const
