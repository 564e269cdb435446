import { dayAfter } from '../dates'
import { text, type Fields } from '../fields'
import type { ListQuery } from '../listing'
import type { Call } from '../method'
import { sumMoney, sumQty } from '../money'

/** A list that is worked out from the records whenever it is asked for. */
export interface Report {
  /** The operator needs one of these powers. A report that names none hides the figures that the operator may not see. */
  powers?: number[]
  run(call: Call, query: ListQuery): object
}

export type Reports = Record<string, Report>

/** The last day before a period; for a period without a beginning, a day before all bills. */
export const dayBefore = (begin: unknown) => text(begin) ? dayAfter(text(begin), -1) : '0000-00-00'

/** The sums of a list. They count all its rows, not only those of the page that is shown. */
export const sums = (rows: Fields[], money: string[], quantities: string[] = []) => ({
  ...Object.fromEntries(money.map(field => [field, sumMoney(rows.map(row => Number(row[field])))])),
  ...Object.fromEntries(quantities.map(field => [field, sumQty(rows.map(row => Number(row[field])))])),
})

interface Dated { billid: number, billdate: string }

/** Sorts by day, and within a day by when the bills were written. */
export const newestFirst = (one: Dated, other: Dated) => one.billdate === other.billdate
  ? other.billid - one.billid
  : one.billdate < other.billdate ? 1 : -1
