import { movements } from '../books/ledger'
import { hasCode, hasId, inPeriod, matches } from '../conditions'
import { text, type Fields } from '../fields'
import { pageOf } from '../listing'
import { sumQty, tidyQty } from '../money'
import { isGoodsBill, isPosted, type Bill } from '../records/bills'
import type { Company } from '../records/company'
import { seesBill } from '../records/staff'
import { aboutBill } from './billrows'
import { newestFirst, sums, type Reports } from './report'
import { wantedGoods } from './wanted'

/** A movement of goods into a store (above 0) or out of it, in base units. Opening stock is a movement without a bill. */
interface Moved {
  bill?: Bill
  billid: number
  billdate: string
  gid: number
  sid: number
  moved: number
}

export function movedGoods({ goods, bills }: Pick<Company, 'goods' | 'bills'>): Moved[] {
  const openings = goods.flatMap(({ gid, createtime, initstock }) =>
    initstock.map(({ sid, initqty }) => ({ billid: 0, billdate: createtime.slice(0, 10), gid, sid, moved: initqty })))
  const moves = bills.filter(isPosted).filter(isGoodsBill).flatMap(bill => bill.body0.datasource.flatMap(line =>
    movements(bill, line).map(({ sid, shelf }) =>
      ({ bill, billid: bill.header.billid, billdate: bill.header.billdate, gid: line.gid, sid, moved: shelf }))))
  return [...openings, ...moves].filter(({ moved }) => moved)
}

export const movedTotals = (rows: Moved[]) => ({
  outcount: sumQty(rows.map(({ moved }) => Math.max(0, -moved))), incount: sumQty(rows.map(({ moved }) => Math.max(0, moved))),
})

/** What the row with the stock before the period has in place of a bill number. Clients know the row by it and leave it out. */
export const STOCK_BEFORE = '此前余额'

const opening = { billid: 0, billtype: 0, billcode: '', billname: '期初录入', cfullname: '' }

export const movementReports: Reports = {
  /** The period is that of the "modify" dates. The last row holds the stock before it. */
  stock_status_detail: {
    powers: [2504],
    run({ company, operator }, query) {
      const { beginmodifydate, endmodifydate, ...condition } = query.condition
      const goods = wantedGoods(company, condition)
      const stores = new Map(company.stores.map(({ sid, fullname }) => [sid, fullname]))
      const stock = movedGoods(company).filter(({ gid, sid }) => goods.has(gid) && hasId(condition.sid, sid))
      const before = stock.filter(({ billdate }) => text(beginmodifydate) && billdate < text(beginmodifydate))
      let totalqty = sumQty(before.map(({ moved }) => moved))
      const balance = { ...opening, billcode: STOCK_BEFORE, billdate: beginmodifydate, gfullname: '', sfullname: '', inqty: 0, outqty: 0, totalqty }
      // Movements are filtered last: the stock after each counts also those that are not listed.
      const rows = stock.filter(({ billdate }) => inPeriod(billdate, beginmodifydate, endmodifydate))
        .sort(newestFirst).reverse().map(({ bill, billdate, gid, sid, moved }) => {
          totalqty = tidyQty(totalqty + moved)
          return {
            bill, ...bill ? aboutBill(bill) : opening, billdate, gid, gfullname: goods.get(gid)!.fullname, sid, sfullname: stores.get(sid) ?? '',
            inqty: tidyQty(Math.max(0, moved)), outqty: tidyQty(Math.max(0, -moved)), totalqty,
          }
        }).reverse().filter(row => (!row.bill || seesBill(operator, row.bill))
          && hasId(condition.cid, row.bill?.header.cid ?? 0) && hasCode(condition.billtypes, row.billtype) && matches(condition.keywords, [row.gfullname, row.billcode]))
        .map(({ bill: _, ...row }) => row)
      return { ...pageOf<Fields>(before.length ? [...rows, balance] : rows, query), sumdatasource: sums(rows, [], ['inqty', 'outqty']) }
    },
  },
}
