/*
 * Binds each drawer section to a server method; a request goes out only when the section's
 * function is called with a query. `handling` and `staff` share one method.
 */
import { Request } from './request'

function source(method: string) {
  return <T = Record<string, unknown>>(query: object) => Request.post<{ datasource?: T[], rowcount?: number }>(method, query)
}

/** The choice lists of the filter drawer's sections. */
export const FilterSources = {
  stock: source('qx.erp.bll.bas.store.search'),
  handling: source('qx.erp.bll.bas.clerk.search'),
  staff: source('qx.erp.bll.bas.clerk.search'),
  account: source('qx.erp.bll.bas.account.search'),
  goodstree: source('qx.erp.bll.bas.goods.GetGoodsTree'),
  brand: source('qx.erp.bll.bas.brand.search'),
}
