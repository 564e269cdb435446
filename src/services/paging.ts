/** The parameters with which most lists ask for their first page. */
export function firstPage<More extends object>(more = {} as More) {
  return { orders: '', parid: 0, pagetype: 'erp', displaytype: 'tree', pagerow: 20, pagenumber: 0, ...more }
}

/** The parameters with which lists of stores, staff and accounts ask for their first page. */
export const firstRows = { pagerow: 20, pagenumber: 0, pagetype: 'erp', count: 20, start: 0, parid: 0 }
