import { dayFrom, dayText } from '../dates'
import type { ListQuery } from '../listing'
import { text, type Call, type Fields } from '../method'
import { sumMoney, sumQty } from '../money'
import { isUnder, TOP } from '../records/base'

/** A list by its id, derived from the records at the moment it is asked for. */
export interface Report {
  /** Whoever holds one of these sees it; a report without any hides what the operator may not see. */
  powers?: number[]
  run(call: Call, query: ListQuery): object
}

export type Reports = Record<string, Report>

/** Codes travel joined with ","; -1 or nothing stands for all of them, and 0 is a code like any other. */
export function hasCode(chosen: unknown, code: number) {
  const codes = text(chosen)
  return codes === '' || codes === '-1' || codes.split(',').map(Number).includes(code)
}

/** As above for ids, of which none is 0. */
export const hasId = (chosen: unknown, ...ids: number[]) => text(chosen) === '0' || ids.some((id) => hasCode(chosen, id))

/** Whether a record lies in one of the chosen classes, or is the chosen one itself. */
export function hasNode(chosen: unknown, tnode: string | undefined) {
  const nodes = text(chosen).split(',').filter((node) => node && node !== '-1')
  return !nodes.length || nodes.some((node) => node === TOP || (!!tnode && isUnder(tnode, node)))
}

export const inPeriod = (day: string, begin: unknown, end: unknown) =>
  (!text(begin) || day >= text(begin).slice(0, 10)) && (!text(end) || day <= text(end).slice(0, 10))

/** The last day before a period; before everything where it has no beginning. */
export const dayBefore = (begin: unknown) =>
  text(begin) ? dayText(dayFrom(new Date(`${text(begin).slice(0, 10)}T00:00`), -1)) : '0000-00-00'

/** The sums over all rows, whatever page of them is shown. */
export const sums = (rows: Fields[], money: string[], quantities: string[] = []) => ({
  ...Object.fromEntries(money.map((field) => [field, sumMoney(rows.map((row) => Number(row[field])))])),
  ...Object.fromEntries(quantities.map((field) => [field, sumQty(rows.map((row) => Number(row[field])))])),
})

interface Dated { billid: number, billdate: string }

/** By day, and within the day as they were written. */
export const newestFirst = (one: Dated, other: Dated) => one.billdate === other.billdate
  ? other.billid - one.billid
  : one.billdate < other.billdate ? 1 : -1
