/*
 * Derives stock history from the opening stock of products and from posted goods bills.
 * `stockRows` turns both into signed movements, above 0 for what came in and below 0 for what went
 * out. The detail report builds a running balance from them, and `stockFigures` adds them up by
 * direction.
 */
import { matches, pageOf } from '../listing'
import { text, type Fields } from '../method'
import { sumQty, tidyQty } from '../money'
import { billKinds, isGoodsBill, isPosted } from '../records/bills'
import type { Company } from '../records/company'
import { movements } from '../records/ledger'
import { hasCode, hasId, hasNode, inPeriod, newestFirst, sums, type Reports } from './report'

/**
 * Shared by the rows for opening stock and by the balance row. Its `billid` of 0 makes
 * `newestFirst` place it before the bills of the same day in time.
 */
const opening = { billid: 0, billtype: 0, billcode: '', billname: '期初录入', cid: 0, cfullname: '' }

/** Everything that went into or out of a store, of old or in some days, in base units. */
function stockRows({ goods, stores, bills }: Company, begindate = '', enddate = ''): (Fields & { gid: number, sid: number, moved: number })[] {
  const goodsNames = new Map(goods.map(({ gid, fullname }) => [gid, fullname]))
  const storeNames = new Map(stores.map(({ sid, fullname }) => [sid, fullname]))
  const rowOf = (gid: number, sid: number, moved: number) =>
    ({ gid, gfullname: goodsNames.get(gid) ?? '', sid, sfullname: storeNames.get(sid) ?? '', moved })
  // Opening stock counts as a movement on the day the product was created, so a period that leaves
  // out that day leaves out the stock too.
  const openings = goods.filter(({ createtime }) => inPeriod(createtime.slice(0, 10), begindate, enddate))
    .flatMap((row) => row.initstock.map((stock) =>
      ({ ...opening, billdate: row.createtime.slice(0, 10), ...rowOf(row.gid, stock.sid, stock.initqty) })))
  const moves = bills.flatMap((bill) => {
    const { billtype, header: { billid, billcode, billdate, cid, cfullname } } = bill
    if (!isPosted(bill) || !isGoodsBill(bill) || !inPeriod(billdate, begindate, enddate)) return []
    const about = { billid, billtype, billcode, billdate, billname: billKinds[billtype]!.name, cid, cfullname }
    return bill.body0.datasource.flatMap((line) => movements(bill, line)
      .map(({ sid, shelf }) => ({ ...about, ...rowOf(line.gid, sid, shelf) })))
  })
  // Rows that move nothing, such as an opening stock of 0, are dropped.
  return [...openings, ...moves].filter(({ moved }) => moved)
}

export const stockReports: Reports = {
  /** The shown period is the one of the "modify" dates; what was there before stands below it in one row. */
  stock_status_detail: {
    powers: [2504],
    run({ company }, query) {
      const { condition } = query
      const { beginmodifydate, endmodifydate } = condition
      const nodes = new Map(company.goods.map(({ gid, tnode }) => [gid, tnode]))
      // No period is passed, because the balance needs the movements before it as well. If a
      // category is given, it decides and `gid` is ignored.
      const wanted = stockRows(company).filter((row) =>
        (text(condition.gnode) ? hasNode(condition.gnode, nodes.get(row.gid)) : hasId(condition.gid, row.gid))
        && hasId(condition.sid, row.sid) && hasId(condition.cid, Number(row.cid))
        && hasCode(condition.billtypes, Number(row.billtype)) && matches(condition.keywords, [row.gfullname, row.billcode]))
      // Without a begin date nothing lies before the period, and the balance starts at 0.
      const before = wanted.filter((row) => text(beginmodifydate) && text(row.billdate) < text(beginmodifydate))
      let totalqty = tidyQty(before.reduce((sum, { moved }) => sum + moved, 0))
      const balance = { ...opening, billcode: '此前余额', billdate: beginmodifydate, gfullname: '', sfullname: '', inqty: 0, outqty: 0, totalqty }
      // The running total has to be built from the oldest row on, hence the two reversals. With 10
      // before the period, movements of 5 and then -3 give 15 and 12, and the list shows 12 first.
      const rows = wanted.filter((row) => inPeriod(text(row.billdate), beginmodifydate, endmodifydate))
        .sort(newestFirst).reverse().map(({ moved, ...row }) => {
          totalqty = tidyQty(totalqty + moved)
          return { ...row, inqty: tidyQty(Math.max(0, moved)), outqty: tidyQty(Math.max(0, -moved)), totalqty }
        }).reverse()
      // The balance row is the oldest, so it goes last. It takes part in paging but not in the
      // sums.
      return { ...pageOf<Fields>(before.length ? [...rows, balance] : rows, query), sumdatasource: sums(rows, [], ['inqty', 'outqty']) }
    },
  },
}

/** What went out of the stores and into them. */
export function stockFigures(company: Company, begindate: string, enddate: string) {
  const moved = stockRows(company, begindate, enddate).map((row) => row.moved)
  // Movements of 5, -3 and -1 give an `incount` of 5 and an `outcount` of 4, both without a sign.
  return { outcount: sumQty(moved.map((qty) => Math.max(0, -qty))), incount: sumQty(moved.map((qty) => Math.max(0, qty))) }
}
