/*
 * Works out prices, costs and stock for the products that a phone asks about. Both methods resolve
 * the rows sent through `wanted`, then answer with an object in which a joined key stands for each
 * product, variant and unit. Costs are left out unless the operator may see them. Ledger figures
 * are per base unit and are converted to the unit asked for.
 */
import { Ledger } from '../books/ledger'
import { PriceList } from '../books/prices'
import { number, records, type Fields } from '../fields'
import type { Call, Methods } from '../method'
import { tidyQty, toMoney } from '../money'
import type { Goods, GoodsUnit } from '../records/goods'
import { seesCost } from '../records/staff'

interface Wanted { goods: Goods, unit: GoodsUnit, deal1id: number, deal2id: number }

/** The products asked for, each in the unit asked for; those that don't exist any more are left out. */
function wanted({ company }: Call, rows: unknown): Wanted[] {
  // A row needs both its product and its unit to be found; otherwise it adds nothing to the list,
  // and the answer has no key for it.
  return records(rows).flatMap((row: Fields) => {
    const goods = company.goods.find(({ gid }) => gid === number(row.gid))
    const unit = goods?.units.find(({ uid }) => uid === number(row.uid))
    return goods && unit ? [{ goods, unit, deal1id: number(row.deal1id), deal2id: number(row.deal2id) }] : []
  })
}

export const goodsFigureMethods: Methods = {
  'qx.erp.bll.bas.goods.getgoodspricelist'(call) {
    const { company, operator, data } = call
    const showsCost = seesCost(company, operator)
    // When this list is for buying, the price itself tells the cost, so an operator who may not
    // see costs gets 0.
    const prices = new PriceList(company, number(data.did), number(data.billtype))
    const ledger = new Ledger(company)
    // Product 3 in unit 1 with variants 5 and 7 has the key 3_1_5_7_0. A base cost of 2 in a unit
    // of 12 is 24.
    return {
      pricelist: Object.fromEntries(wanted(call, data.goods).map(({ goods, unit, deal1id, deal2id }) => [
        [goods.gid, unit.uid, deal1id, deal2id, 0].join('_'),
        {
          price: prices.buying && !showsCost ? 0 : prices.price(goods, unit, { deal1id, deal2id }),
          ...(showsCost ? { prebuyprice: unit.prebuyprice, costprice: toMoney(ledger.cost(goods.gid) * unit.unitrate) } : {}),
        },
      ])),
    }
  },

  'qx.erp.bll.bas.goods.getqtylistbygoods'(call) {
    const { company, operator, data } = call
    const showsCost = seesCost(company, operator)
    const ledger = new Ledger(company)
    return Object.fromEntries(wanted(call, data.ginfos).map(({ goods, unit, deal1id, deal2id }) => {
      // A sid of 0 is passed as undefined, so it doesn't count as a place of its own.
      const { book, shelf } = ledger.stock({ gid: goods.gid, deal1id, deal2id }, number(data.sid) || undefined)
      // 30 on the shelf in a unit of 12 is 2.5.
      const realqty = tidyQty(shelf / unit.unitrate)
      // Here the unit comes last, unlike in the price list: 3_5_7_1.
      return [[goods.gid, deal1id, deal2id, unit.uid].join('_'), {
        qty: tidyQty(book / unit.unitrate), realqty, real_qty: realqty,
        ...(showsCost ? { costprice: toMoney(ledger.cost(goods.gid) * unit.unitrate) } : {}),
      }]
    }))
  },
}
