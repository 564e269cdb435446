import { BillErrorType } from '@/core/bills/BillErrorType'

interface Question {
  text: string
  /** The header field that tells the server that the operator goes on. */
  flag: `${'lowsaleprice' | 'lowdiscount' | 'saleprice' | 'zeroprice'}continue`
}

/** Refusals that the operator may overrule. */
export const refusalQuestions: Record<string, Question | undefined> = {
  [BillErrorType.LowSalePrice]: { text: '以下商品售价低于最低售价是否继续记账', flag: 'lowsalepricecontinue' },
  [BillErrorType.LowDiscount]: { text: '以下商品售价低于最低折扣是否继续记账', flag: 'lowdiscountcontinue' },
  [BillErrorType.SalePrice]: { text: '以下商品售价售价为0或低于成本价是否继续记账', flag: 'salepricecontinue' },
  [BillErrorType.ZeroPrice]: { text: '以下商品售价售价为0是否继续记账', flag: 'zeropricecontinue' },
}

export const stockRefusals: Record<string, string | undefined> = {
  [BillErrorType.OrderStock]: '库存不足',
  [BillErrorType.Stock]: '账面库存不足',
  [BillErrorType.RealStock]: '实物库存不足',
}
