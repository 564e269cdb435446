import { tradedLines } from '../books/turnover'
import { hasCode, hasId, hasNode } from '../conditions'
import { text, type Fields } from '../fields'
import type { ListQuery } from '../listing'
import type { Call } from '../method'
import { postedBetween, type Bill, type GoodsLine } from '../records/bills'
import { seenBills } from '../records/staff'

/** The bills with the chosen dealers, by the chosen handlers and in the chosen stores. */
export function wantedBill({ company }: Call, condition: Fields) {
  const nodes = new Map(company.dealers.map(({ did, tnode }) => [did, tnode]))
  const [dnode, did] = [text(condition.dnode) || condition.dnode1, text(condition.did) || condition.did1]
  return (bill: Bill) => {
    const { header } = bill
    return (text(dnode) ? hasNode(dnode, nodes.get(header.did)) : hasId(did, header.did))
      && hasId(condition.cid, header.cid)
      && hasId(condition.sid, header.soutid, header.sinid) && hasId(condition.sinoutid, header.soutid, header.sinid)
  }
}

/** The lines of the chosen goods, classes and brands. */
function wantedLine({ company }: Call, { gid, gnode, brandid }: Fields) {
  const goods = new Map(company.goods.map((row) => [row.gid, row]))
  // An id may be that of a class.
  const chosen = text(gid).split(',').map((id) => goods.get(Number(id))?.tnode).filter(Boolean).join(',')
  return (line: GoodsLine) => {
    const row = goods.get(line.gid)
    return hasNode(chosen, row?.tnode) && hasNode(gnode, row?.tnode) && hasId(brandid, row?.brandid ?? 0)
  }
}

/** The posted bills of the period that the conditions ask for. */
export function wantedBills(call: Call, { condition }: ListQuery, billtypes: number[]) {
  const wanted = wantedBill(call, condition)
  return postedBetween(seenBills(call), billtypes, text(condition.begindate), text(condition.enddate))
    .filter((bill) => hasCode(condition.billtypes, bill.billtype) && wanted(bill))
}

/** The goods traded on them. Details and rankings both start here, so that they agree. */
export function wantedTrade(call: Call, query: ListQuery, billtypes: number[]) {
  const wanted = wantedLine(call, query.condition)
  return tradedLines(wantedBills(call, query, billtypes)).filter(({ line }) => wanted(line))
}
