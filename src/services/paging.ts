/** How most lists are asked for their first page. */
export function firstPage<More extends object>(more = {} as More) {
  return { orders: '', parid: 0, pagetype: 'erp', displaytype: 'tree', pagerow: 20, pagenumber: 0, ...more }
}

/** The same in the words of the searches for stores, staff and accounts. */
export const firstRows = { pagerow: 20, pagenumber: 0, pagetype: 'erp', count: 20, start: 0, parid: 0 }
