import { BillErrorType, type BillRefusal } from '@/core/bills/BillErrorType'
import type { BillHeader } from '@/core/bills/BillHeader'
import { goodsNameAndTraits } from '@/core/bills/BillLine'
import { BillType } from '@/core/bills/BillType'
import type { DialogOptions } from '@/platform/feedback'
import type { ApiResult } from '@/services/ApiResult'

interface Question {
  text: string
  /** The header field that tells the server to store the bill all the same. */
  flag: `${'lowsaleprice' | 'lowdiscount' | 'saleprice' | 'zeroprice'}continue`
}

/** Refusals that the operator may overrule. */
const questions: Record<string, Question | undefined> = {
  [BillErrorType.LowSalePrice]: { text: '以下商品售价低于最低售价是否继续记账', flag: 'lowsalepricecontinue' },
  [BillErrorType.LowDiscount]: { text: '以下商品售价低于最低折扣是否继续记账', flag: 'lowdiscountcontinue' },
  [BillErrorType.SalePrice]: { text: '以下商品售价售价为0或低于成本价是否继续记账', flag: 'salepricecontinue' },
  [BillErrorType.ZeroPrice]: { text: '以下商品售价售价为0是否继续记账', flag: 'zeropricecontinue' },
}

const stocks: Record<string, string | undefined> = {
  [BillErrorType.OrderStock]: '库存不足',
  [BillErrorType.Stock]: '账面库存不足',
  [BillErrorType.RealStock]: '实物库存不足',
}

interface Bill {
  readonly billtype: number
  readonly header: BillHeader
  showMessage(text: string): void
  agrees(question: DialogOptions): Promise<boolean>
  tell(title: string, content: string): Promise<void>
}

/**
 * Shows for which products the server has refused the bill, and asks whether to go on if the operator may decide that.
 * Returns whether to send the bill again, or undefined if the refusal is about something else.
 */
export async function answerGoodsRefusal(bill: Bill, { type, data }: ApiResult<BillRefusal | undefined>): Promise<boolean | void> {
  const { billid, billtype } = data?.header ?? {}
  if (billid && bill.billtype !== BillType.Sale) bill.header.billid = billid
  if (billtype) bill.header.billtype = billtype

  const goods = (data?.body0 ?? []).map(goodsNameAndTraits)
  const stock = stocks[type]
  if (stock) {
    const title = `${type}:${stock}`
    // A short message would disappear before the operator has read the names.
    if (goods.length) await bill.tell(title, numbered(goods))
    else bill.showMessage(title)
    return false
  }
  const question = questions[type]
  if (!question) return

  if (!await bill.agrees({ title: `${type}:${question.text}`, content: numbered(goods) })) return false
  // Only sales have a flag for this refusal. Other bills are sent without one, and may be refused again.
  if (type !== BillErrorType.SalePrice || bill.billtype === BillType.Sale) bill.header[question.flag] = 1
  return true
}

export function numbered(names: unknown[]): string {
  return names.map((name, at) => `${at + 1}.${name}`).join('\n')
}
