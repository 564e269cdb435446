/*
 * Lists the last prices traced per dealer and goods, and lets operators drop chosen ones. Both
 * methods first settle whether purchases or sales are meant, since this decides the power that is
 * needed and the traces that are read.
 */
import { priceTraces } from '../books/prices'
import { hasId, hasNode, matches } from '../conditions'
import { text } from '../fields'
import { listQuery, pageOf } from '../listing'
import { needEnable, needView, type Call, type Methods } from '../method'

const BUY = 20011
const SALE = 20001

/**
 * Anything other than 'buy' counts as sale. The list passes the type from its condition; if that
 * is undefined, the default takes the one beside it in the data.
 */
const buys = ({ data }: Call, pricetype: unknown = data.pricetype) => text(pricetype) === 'buy'

export const priceTraceMethods: Methods = {
  'qx.erp.bll.bas.pricetrace.getlist'(call) {
    const { company, data } = call
    const query = listQuery(data)
    const { condition } = query
    const buying = buys(call, condition.pricetype)
    needView(call, buying ? BUY : SALE)
    const dealers = new Map(company.dealers.map(row => [row.did, row]))
    const goods = new Map(company.goods.map(row => [row.gid, row]))
    // Traces whose dealer or goods no longer exist are left out. The rest come in the reverse of
    // the map's order.
    const rows = [...priceTraces(company, buying).values()].reverse().flatMap((trace) => {
      const dealer = dealers.get(trace.did)
      const row = goods.get(trace.gid)
      const fits = dealer && row && matches(condition.keywords, [dealer.fullname]) && hasId(condition.did, trace.did) && hasNode(condition.gnode, row.tnode)
      return fits
        ? [{
            ...trace, gfullname: row.fullname, dfullname: dealer.fullname,
            ufullname: row.units.find(({ uid }) => uid === trace.uid)?.ufullname ?? '', [buying ? 'buyprice' : 'saleprice']: trace.price,
          }]
        : []
    })
    return pageOf(rows, query)
  },

  'qx.erp.bll.bas.pricetrace.batchdelete'(call) {
    const { company, data } = call
    const buying = buys(call)
    needEnable(call, buying ? BUY : SALE)
    const traces = priceTraces(company, buying)
    for (const id of text(data.selectedkids).split(',')) {
      const trace = traces.get(id)
      // No bill is changed: the trace's id is noted together with the bill it points to. Ids
      // without a trace are skipped.
      if (trace) company.forgottenprices.set(id, trace.billid)
    }
  },
}
