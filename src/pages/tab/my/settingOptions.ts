import { ConfigType } from '@/core/print/records'

export interface PrintMenuEntry { id: number, billtype: number, title: string, configType: number }

/** What can be printed, each with a template of its own. */
export const printMenu: readonly PrintMenuEntry[] = ([
  [604, '销售单'],
  [601, '发货单'],
  [602, '销售退货单'],
  [504, '采购单'],
  [501, '收货单'],
  [502, '采购退货单'],
  [701, '调拨单'],
  [709, '盘点单'],
  [801, '收款单'],
  [802, '付款单'],
  [903, '费用单'],
  [904, '收入单'],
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
