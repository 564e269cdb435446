import { fields, text, type Fields } from './method'
import { isUnder, TOP, type BaseRecord } from './records/base'

/** What every list is asked with: conditions, and how to page and order. */
export interface ListQuery {
  condition: Fields
  paging: Fields
}

export const listQuery = (data: Fields): ListQuery =>
  ({ condition: fields(data.conditionparam), paging: fields(data.reportparam) })

const isSet = (value: unknown) => !['', '0', '-1', 'undefined', 'null'].includes(String(value))

/** Several values travel joined with ","; nothing, 0 and -1 stand for all. */
export const choices = (value: unknown) => isSet(value) ? String(value).split(',') : undefined

/** Orders the rows by "field desc, other asc" and cuts out the page asked for. */
export function pageOf<Row extends object>(rows: Row[], { paging }: ListQuery) {
  const orders = text(paging.orders).split(',').map((order) => order.trim().split(/\s+/))
    .filter(([field]) => field && rows[0] && field in rows[0])
  const sorted = orders.length ? [...rows].sort((one, other) => compare(one, other, orders)) : rows
  // An empty text asks for all rows.
  const size = paging.pagerow === '' ? rows.length : Math.max(1, Number(paging.pagerow) || 20)
  const from = Math.max(0, Number(paging.pagenumber) || 0) * size
  return { datasource: sorted.slice(from, from + size), rowcount: rows.length }
}

function compare(one: object, other: object, orders: string[][]) {
  for (const [field, direction] of orders) {
    const [a, b] = [one, other].map((row) => (row as Fields)[field!]) as [string | number, string | number]
    if (a !== b) return (a < b ? -1 : 1) * (direction?.toLowerCase() === 'desc' ? -1 : 1)
  }
  return 0
}

/** "2" in use, "1" deleted, "-1" both; older callers say so with a flag. */
function hasStatus({ flag }: BaseRecord, { showstopstatus, showstop }: Fields) {
  const status = typeof showstop === 'string' ? showstop : showstopstatus ?? (showstop ? '-1' : '2')
  return String(status) === '-1' || flag === (String(status) === '1' ? 1 : 0)
}

/** Whether one of the texts holds the words of a search, in their order. */
export function matches(search: unknown, texts: unknown[]) {
  const words = text(search).toLowerCase().split(/\s+/).filter(Boolean)
  return !words.length || texts.some((value) => {
    const whole = text(value).toLowerCase()
    let from = 0
    return words.every((word) => {
      const at = whole.indexOf(word, from)
      from = at + word.length
      return at >= 0
    })
  })
}

/** The rows of a kind that the conditions leave, as a flat list or as one level of its tree. */
export function select<Row extends BaseRecord>(
  rows: Row[], root: string, { condition, paging }: ListQuery, id: (row: Row) => number, words: (row: Row) => unknown[],
) {
  const search = text(condition.searchkey || condition.keywords).trim()
  const folder = choices(paging.parid) && rows.find((row) => String(id(row)) === String(paging.parid))
  const nodes = folder ? [folder.tnode]
    : choices(condition.underpnode) ?? [condition.pnode, condition.root].map(text).find((node) => node && node !== TOP)?.split(',')
      ?? [root]
  // A search looks through all levels below.
  const oneLevel = condition.showtree === true && !search
  return rows.filter((row) =>
    isUnder(row.tnode, root)
    && (oneLevel ? nodes.includes(row.pnode) : !row.isparent && nodes.some((node) => isUnder(row.tnode, node)))
    && hasStatus(row, condition)
    && matches(search, words(row)))
}
