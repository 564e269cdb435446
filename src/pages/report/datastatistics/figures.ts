import { GetMoney } from '@/core/formatter'

/** The figures of each statistic: their names, each with its field. The `viewindex` of a statistic is its place in this list. */
export const figures: readonly Record<string, string>[] = [
  { 销售笔数: 'salecount', 金额: 'totalmoney', 毛利: 'wstotal' },
  { 收款: 'sktotal', 付款: 'fktotal', 未收款: 'wstotal' },
  { 采购笔数: 'buycount', 金额: 'totalmoney', 未付: 'yftotal' },
  { 出库数: 'outcount', 入库数: 'incount' },
  { 销售毛利: 'saleprofit', 其他支出: 'feemoney', 净利润: 'margin' },
  { 收入: 'salemoney', 成本: 'costmoney', 毛利: 'profit' },
]

/** Writes a figure of a statistic. Fields with a count end in "count"; all others are money. */
export const written = (field: string, figure: unknown) => field.endsWith('count') ? String(figure ?? '') : GetMoney(figure)
