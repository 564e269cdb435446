import { tradedLines } from '../books/turnover'
import { chosen, hasCode, hasId, hasNode } from '../conditions'
import { text, type Fields } from '../fields'
import type { ListQuery } from '../listing'
import type { Call } from '../method'
import { postedBetween, type Bill } from '../records/bills'
import type { Company } from '../records/company'
import type { Goods } from '../records/goods'
import { seenBills } from '../records/staff'

/** Tells whether a bill has one of the chosen dealers, handlers and stores. */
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

/** The chosen products by their ids. The id of a category chooses all products in it. */
export function wantedGoods({ goods }: Pick<Company, 'goods'>, { gid, gnode, brandid }: Fields): Map<number, Goods> {
  const nodes = chosen(gid).filter(id => id !== '0').map(id => goods.find(row => String(row.gid) === id)?.tnode ?? 'none').join(',')
  return new Map(goods.filter(row => hasNode(nodes, row.tnode) && hasNode(gnode, row.tnode) && hasId(brandid, row.brandid))
    .map(row => [row.gid, row]))
}

/** The posted bills of the period that the conditions ask for. */
export function wantedBills(call: Call, { condition }: ListQuery, billtypes: number[]) {
  const wanted = wantedBill(call, condition)
  return postedBetween(seenBills(call), billtypes, text(condition.begindate), text(condition.enddate))
    .filter(bill => hasCode(condition.billtypes, bill.billtype) && wanted(bill))
}

/** The lines of those bills that trade the chosen products. Details and rankings both count these, so that they agree. */
export function wantedTrade(call: Call, query: ListQuery, billtypes: number[]) {
  const goods = wantedGoods(call.company, query.condition)
  return tradedLines(wantedBills(call, query, billtypes)).filter(({ line }) => goods.has(line.gid))
}
