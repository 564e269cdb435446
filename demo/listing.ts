import { fields, text, type Fields } from './fields'

/** What every call for a list sends: its conditions, and how to sort the rows and divide them into pages. */
export interface ListQuery {
  condition: Fields
  paging: Fields
}

export const listQuery = (data: Fields): ListQuery =>
  ({ condition: fields(data.conditionparam), paging: fields(data.reportparam) })

/** Sorts the rows, for example by "field desc, other asc", and gives the page that was asked for. */
export function pageOf<Row extends object>(rows: Row[], { paging }: ListQuery) {
  const orders = text(paging.orders).split(',').map(order => order.trim().split(/\s+/))
    .filter(([field]) => field && rows[0] && field in rows[0])
  const sorted = orders.length ? [...rows].sort((one, other) => compare(one, other, orders)) : rows
  // An empty text asks for all rows.
  const size = paging.pagerow === '' ? rows.length : Math.max(1, Number(paging.pagerow) || 20)
  const from = Math.max(0, Number(paging.pagenumber) || 0) * size
  return { datasource: sorted.slice(from, from + size), rowcount: rows.length }
}

function compare(one: object, other: object, orders: string[][]) {
  for (const [field, direction] of orders) {
    const [a, b] = [one, other].map(row => (row as Fields)[field!]) as [string | number, string | number]
    if (a !== b) return (a < b ? -1 : 1) * (direction?.toLowerCase() === 'desc' ? -1 : 1)
  }
  return 0
}
