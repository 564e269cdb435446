import type { BillLine } from '@/core/bills/BillLine'
import type { BillMoneyCalculator } from './BillMoneyCalculator'

type Rule = Exclude<keyof BillMoneyCalculator, 'calcGoodsMoney' | 'reCalcByCutOffTaxedMoney'>

/** What the operator can edit of a line: its name for notices, and the rule that the rest follows by. */
export const lineEdits = {
  mqty: { name: '数量', rule: 'reCalcByMqty' },
  mprice: { name: '单价', rule: 'reCalcByMprice' },
  mtaxedprice: { name: '税后单价', rule: 'reCalcByTaxedPrice' },
  mdiscountprice1: { name: '折后单价', rule: 'reCalcByDiscountPrice1' },
  totalmoney: { name: '金额', rule: 'reCalcByTotalMoney' },
  discountmoney1: { name: '折后金额', rule: 'reCalcByDiscountMoney1' },
  taxedmoney: { name: '价税合计金额', rule: 'reCalcByTaxedMoney' },
  tax: { name: '税率', rule: 'reCalcByTax' },
  discount: { name: '折扣', rule: 'reCalcByDiscount' },
} as const satisfies Partial<Record<keyof BillLine, { name: string, rule: Rule }>>

/** A line that is reckoned anew has left the bill discount, and what coupons and points paid of it. */
export const noDiscountShare = { cutoffmoney: 0, cutofftaxedmoney: 0, discountamount: 0, couponmoney: 0, scoremoney: 0 }
