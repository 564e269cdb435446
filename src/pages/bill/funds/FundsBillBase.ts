/*
 * Gives money-only bills a header with two payment accounts and four copies of the total, and the
 * checks for missing entries. Subclasses write the total through setTotal, so the four fields stay
 * equal. The checks return the message for the first gap, or undefined when there is none.
 */
import type { HeaderWith } from '@/core/bills/BillHeader'
import { BillBase } from '../BillBase'

const totals = { totalmoney: 0, taxedmoney: 0, discountmoney: 0, discountmoney1: 0 }

export const nothingPaid = { aid1: 0, afullname1: '', money1: 0, aid2: 0, afullname2: '', money2: 0, ...totals }

type FundsHeader = HeaderWith<keyof typeof nothingPaid>

/** A bill that moves money and no goods. */
export abstract class FundsBillBase<Line extends object> extends BillBase<Line, FundsHeader> {
  override getDefaultHeader(): FundsHeader {
    return { ...super.getDefaultHeader(), ...nothingPaid }
  }

  /** The server holds the total of the bill in several fields. */
  protected setTotal(money: number) {
    for (const field of Object.keys(totals) as (keyof typeof totals)[]) this.header[field] = money
  }

  protected override missing(): string | undefined {
    if (!this.header.cid) return '请录入经手人'
  }

  /**
   * An amount counts as entered unless it is 0, so -5 needs an account too, while an account
   * without an amount passes here.
   */
  protected missingAccount(): string | undefined {
    const { header, kind: { payment } } = this
    if (header.money1 && !header.aid1) return `${payment}金额与${payment}账户必须同时录入!`
    if (header.money2 && !header.aid2) return `${payment}金额2与${payment}账户2必须同时录入!`
  }
}
