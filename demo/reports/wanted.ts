import { text, type Call, type Fields } from '../method'
import type { Bill, GoodsLine } from '../records/bills'
import { seesBill } from '../records/staff'
import { hasId, hasNode } from './report'

/** The bills with the chosen dealers, by the chosen handlers and in the chosen stores, as far as the operator sees them. */
export function wantedBill({ company, operator }: Call, condition: Fields) {
  const nodes = new Map(company.dealers.map(({ did, tnode }) => [did, tnode]))
  const [dnode, did] = [text(condition.dnode) || condition.dnode1, text(condition.did) || condition.did1]
  return (bill: Bill) => {
    const { header } = bill
    return seesBill(operator, bill)
      && (text(dnode) ? hasNode(dnode, nodes.get(header.did)) : hasId(did, header.did))
      && hasId(condition.cid, header.cid)
      && hasId(condition.sid, header.soutid, header.sinid) && hasId(condition.sinoutid, header.soutid, header.sinid)
  }
}

/** The lines of the chosen goods, classes and brands. */
export function wantedLine({ company }: Call, { gid, gnode, brandid }: Fields) {
  const goods = new Map(company.goods.map((row) => [row.gid, row]))
  // An id may be that of a class.
  const chosen = text(gid).split(',').map((id) => goods.get(Number(id))?.tnode).filter(Boolean).join(',')
  return (line: GoodsLine) => {
    const row = goods.get(line.gid)
    return hasNode(chosen, row?.tnode) && hasNode(gnode, row?.tnode) && hasId(brandid, row?.brandid ?? 0)
  }
}
