import { dayAfter } from '../dates'
import { text, type Fields } from '../fields'
import type { ListQuery } from '../listing'
import type { Call } from '../method'
import { sumMoney, sumQty } from '../money'

/** A list by its id, derived from the records at the moment it is asked for. */
export interface Report {
  /** Whoever holds one of these sees it; a report without any hides what the operator may not see. */
  powers?: number[]
  run(call: Call, query: ListQuery): object
}

export type Reports = Record<string, Report>

/** The last day before a period; before everything where it has no beginning. */
export const dayBefore = (begin: unknown) => text(begin) ? dayAfter(text(begin), -1) : '0000-00-00'

/** The sums over all rows, whatever page of them is shown. */
export const sums = (rows: Fields[], money: string[], quantities: string[] = []) => ({
  ...Object.fromEntries(money.map(field => [field, sumMoney(rows.map(row => Number(row[field])))])),
  ...Object.fromEntries(quantities.map(field => [field, sumQty(rows.map(row => Number(row[field])))])),
})

interface Dated { billid: number, billdate: string }

/** By day, and within the day as they were written. */
export const newestFirst = (one: Dated, other: Dated) => one.billdate === other.billdate
  ? other.billid - one.billid
  : one.billdate < other.billdate ? 1 : -1
