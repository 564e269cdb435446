/*
 * Lists the values of one product attribute that aren't flagged, a page at a time, for operators
 * with the view power.
 */
import { listQuery, pageOf } from '../listing'
import { needView, type Methods } from '../method'

export const attributeMethods: Methods = {
  'qx.erp.bll.bas.goodsprice.getgoodsdealvaluesdatasource'(call) {
    needView(call, 20)
    const query = listQuery(call.data)
    // Requests count from 1 and rows from 0: a dealtype of 2 finds rows with 1.
    const dealtype = Number(query.condition.dealtype) - 1
    const values = call.company.attributes.filter(row => !row.flag && row.dealtype === dealtype)
    return pageOf(values.map(({ dealid, fullname }) => ({ dealid, dealname: fullname, value: String(dealid) })), query)
  },
}
