import { fixMoney } from '@/core/formatter'
import { FundsBillBase } from './FundsBillBase'

/** One fee or income. The same type may stand on several lines. */
export interface FeeLine {
  aid?: number
  code: string
  afullname: string
  totalmoney: number
}

interface AccountRow { aid?: number, code?: string | null, fullname?: string | null, totalmoney?: number | null }

/** A bill of costs or of other income, with a line for each item and the accounts that the money went through. */
export abstract class FeeBillBase extends FundsBillBase<FeeLine> {
  /** The word for what stands on the lines. */
  abstract readonly item: '费用' | '收入'
  /** Further conditions for the list of cost or income types. */
  abstract readonly condition: object
  /** The placeholder of an empty remark. It shows even if the bill can't be changed. */
  readonly remarkHint?: string
  /** The bill may belong to another bill, whose number is shown then. */
  readonly hasOrigin: boolean = false

  override getDefaultHeader() {
    return { ...super.getDefaultHeader(), billmoney: 0 }
  }

  override onListInsert(rows: AccountRow[]) {
    if (!rows.length) return
    this.list.push(...rows.map(({ aid, code, fullname, totalmoney }) => ({ aid, code: code ?? '', afullname: fullname ?? '', totalmoney: totalmoney ?? 0 })))
    this.onListChanged()
  }

  override onListChanged() {
    const money = this.list.reduce((sum, { totalmoney }) => fixMoney(sum + (totalmoney || 0)), 0)
    this.header.billmoney = money
    this.setTotal(money)
    super.onListChanged()
  }

  onListItemChanged(value: unknown, old: unknown) {
    if (value !== old) this.onListChanged()
  }

  async onListRemove(index: number) {
    if (await this.confirmRemoval(index, `确定删除该${this.item}?`, ({ afullname }) => afullname)) this.onListChanged()
  }

  override get due(): number {
    return this.header.billmoney ?? 0
  }

  protected override missing() {
    return this.list.length ? super.missing() : `请录入${this.item}!`
  }

  protected override missingToPost() {
    const { item, kind: { payment }, header: { money1, money2, totalmoney } } = this
    const account = this.missingAccount()
    if (account) return account
    if (this.payments.paid !== totalmoney) return `${payment}总金额必须等于${item}总金额!`
    if (!money1 && !money2) return `请录入${payment}金额`
    return this.missing()
  }
}
