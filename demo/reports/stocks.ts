/*
 * Answers what is in stock now: by variant, by variant and store, by product with its worth, and
 * where a limit is passed. Three of the reports create one `Ledger` per call and hand it to the
 * helpers, so that all figures of an answer rest on the same state; the inventory balance takes
 * its rows from `stockWorth` instead. Costs go through `shownCost` before they leave.
 */
import { Ledger, stockCells, stockSum, stockWorth, type StockCell } from '../books/ledger'
import { grouped } from '../books/turnover'
import { hasCode, hasId, matches } from '../conditions'
import { text, type Fields } from '../fields'
import { pageOf, type ListQuery } from '../listing'
import { HIDDEN, type Call } from '../method'
import { tidyQty } from '../money'
import { barcodesOf, pictureOf, type Goods } from '../records/goods'
import { skuId } from '../records/sku'
import { seesCost } from '../records/staff'
import type { StockLimit } from '../records/stocklimits'
import type { Reports } from './report'
import { rankedGoods } from './subjects'
import { wantedGoods } from './wanted'

const shownCost = ({ company, operator }: Call, money: number) => seesCost(company, operator) ? money : HIDDEN

/** The products that a stock query asks for. A deleted product counts as long as there is stock of it. */
export function stockedGoods({ company }: Call, { condition }: ListQuery, ledger: Ledger): Map<number, Goods> {
  const { gnode, pnode, keywords } = condition
  // `pnode` steps in when `gnode` is empty. Rows that are categories are dropped, and keywords may
  // match the name, the code or a barcode.
  return new Map([...wantedGoods(company, { ...condition, gnode: text(gnode) || pnode })].filter(([, row]) =>
    !row.isparent && (!row.flag || ledger.holds(row)) && matches(keywords, [row.fullname, row.code, ...barcodesOf(row)])))
}

/**
 * The cells must belong to one variant and there must be at least one, since the variant's ids and
 * names are read from the first. Quantities and costs are summed over all of them.
 */
function stockRow(call: Call, ledger: Ledger, goods: Goods, cells: StockCell[]): Fields {
  const unit = goods.units[0]!
  const { realqty, costmoney } = stockSum(cells)
  const { deal1id, deal1name, deal2id, deal2name } = cells[0]!
  return {
    gid: goods.gid, gfullname: goods.fullname, gcode: goods.code, imgurl: pictureOf(goods), skuid: skuId({ gid: goods.gid, deal1id, deal2id }),
    deal1id, deal2id, d1fullname: deal1name, d2fullname: deal2name, uid: unit.uid, ufullname: unit.ufullname,
    spec: goods.spec, pattern: goods.pattern, origin: goods.origin, barcode: unit.barcode, volume: unit.volume, weight: unit.weight,
    realqty, costmoney: shownCost(call, costmoney), costprice: shownCost(call, ledger.cost(goods.gid)),
  }
}

/**
 * Product 5 with the variant ids 0 and 2 gives "5_0_2". `stock_alarm` builds the same text from a
 * limit to find its cells, so both have to change together.
 */
const variantOf = ({ gid, deal1id, deal2id }: StockCell) => `${gid}_${deal1id}_${deal2id}`

export const stockReports: Reports = {
  stock_select: {
    powers: [2530],
    run(call, query) {
      const { company } = call
      const ledger = new Ledger(company)
      const goods = stockedGoods(call, query, ledger)
      const cells = stockCells(company, ledger).filter(({ gid, sid }) => goods.has(gid) && hasId(query.condition.sid, sid))
      // Summed over all wanted cells before paging, so the sums are the same on each page.
      const { realqty, costmoney } = stockSum(cells)
      // `others` is empty only if a single store is not deleted. Cells of deleted stores may be
      // passed over as long as their quantity is 0; otherwise the row names no store.
      const [store, ...others] = company.stores.filter(({ flag }) => !flag)
      // An adjustment sets the stock of the store that the row names, so its figure must be that of this store alone.
      const storeOf = (cells: StockCell[]) => store && !others.length && cells.every(({ sid, realqty }) => sid === store.sid || !realqty)
        ? { soutid: store.sid, sfullname: store.fullname }
        : {}
      const rows = [...grouped(cells, variantOf).values()].map(cells => ({ ...stockRow(call, ledger, goods.get(cells[0]!.gid)!, cells), ...storeOf(cells) }))
      return { ...pageOf<Fields>(rows, query), sumdatasource: { realqty, costmoney: shownCost(call, costmoney) } }
    },
  },

  stock_allstatus: {
    powers: [2530],
    run(call, query) {
      const { company } = call
      const ledger = new Ledger(company)
      const goods = stockedGoods(call, query, ledger)
      // Nothing is grouped here: a variant with cells in two stores gives two rows, each with its
      // own store.
      const rows = stockCells(company, ledger).filter(({ gid, sid }) => goods.has(gid) && hasId(query.condition.sid, sid)).map((cell) => {
        const store = company.stores.find(row => row.sid === cell.sid)!
        return { ...stockRow(call, ledger, goods.get(cell.gid)!, [cell]), soutid: cell.sid, sfullname: store.fullname }
      })
      return pageOf<Fields>(rows, query)
    },
  },

  kavrens_inventory_balance: {
    powers: [2501],
    run(call, query) {
      const { company } = call
      // The conditions of the query are not applied; it only pages the rows, and `goodscount`
      // counts them all.
      const stocked = stockWorth(company)
      const { realqty, costmoney } = stockSum(stocked)
      const rows = stocked.map(({ gid, realqty, costmoney }) => ({ ...rankedGoods(company, gid), realqty, costmoney: shownCost(call, costmoney) }))
      return { ...pageOf(rows, query), sumdatasource: { goodscount: rows.length, realqty, costmoney: shownCost(call, costmoney) } }
    },
  },

  stock_alarm: {
    powers: [2530],
    run(call, query) {
      const { company } = call
      const ledger = new Ledger(company)
      const goods = stockedGoods(call, query, ledger)
      // The store condition is not applied yet, because a limit with `sid` -1 needs the cells of
      // all stores.
      const cells = grouped(stockCells(company, ledger), variantOf)
      const rows = company.stocklimits.flatMap((limit) => {
        const row = goods.get(limit.gid)
        const own = cells.get(`${limit.gid}_${limit.deal1id}_${limit.deal2id}`)?.filter(({ sid }) => limit.sid === -1 || sid === limit.sid)
        // A limit for one store must match the store that is asked for, while one for all stores
        // is kept whichever store that is. Without cells there is nothing to compare.
        if (!row || !own?.length || limit.sid !== -1 && !hasId(query.condition.sid, limit.sid)) return []
        // Limits are set in the unit that `unitrate` names, while cells count base units: 30 in
        // stock at a rate of 12 are compared as 2.5.
        const qty = tidyQty(stockSum(own).realqty / limit.unitrate)
        const alarm = alarmOf(limit, qty)
        if (!alarm || !hasCode(query.condition.alarm_type, alarm.type)) return []
        const { deal1name, deal2name } = own[0]!
        const unitname = row.units.find(({ unitrate }) => unitrate === limit.unitrate)?.ufullname ?? ''
        return [{ gid: row.gid, gfullname: row.fullname, gcode: row.code, imgurl: pictureOf(row), deal1name, deal2name, unitname, qty, alarmdesc: alarm.text }]
      })
      return pageOf<Fields>(rows, query)
    },
  },
}

/**
 * Gives nothing while the quantity is within the limits. An empty text means that no limit is set,
 * so 0 is a real limit. Reaching a limit is no alarm: with an upper limit of 10, a quantity of 10
 * passes and 11 doesn't.
 */
function alarmOf({ upperlimit, lowerlimit }: StockLimit, qty: number) {
  if (upperlimit !== '' && qty > upperlimit) return { type: 'upper', text: `高于上限${upperlimit}` }
  if (lowerlimit !== '' && qty < lowerlimit) return { type: 'lower', text: `低于下限${lowerlimit}` }
}
