interface Question {
  text: string
  /** The header field that tells the server that the operator goes on. */
  flag: `${'lowsaleprice' | 'lowdiscount' | 'saleprice' | 'zeroprice'}continue`
}

/** Refusals that the operator may overrule. */
export const refusalQuestions: Record<string, Question | undefined> = {
  lowsaleprice_error: { text: '以下商品售价低于最低售价是否继续记账', flag: 'lowsalepricecontinue' },
  lowdiscount_error: { text: '以下商品售价低于最低折扣是否继续记账', flag: 'lowdiscountcontinue' },
  saleprice_error: { text: '以下商品售价为0或低于成本价是否继续记账', flag: 'salepricecontinue' },
  zeroprice_error: { text: '以下商品售价为0是否继续记账', flag: 'zeropricecontinue' },
}

export const stockRefusals: Record<string, string | undefined> = {
  negative_orderstock_error: '库存不足',
  negative_stock_error: '账面库存不足',
  negative_realstock_error: '实物库存不足',
}
