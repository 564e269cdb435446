import { StockCheck } from '../records/bills'
import { goodsLine } from '../records/lines'
import type { Desk } from './desk'
import { Dice } from './dice'

/** How many products lie on a shelf. */
const SHELF = 8

/** Makes up a stock check of one shelf in the shop. Most counts agree with the books. */
export function countShelf(desk: Desk) {
  const shop = desk.stores[1]
  const keeper = desk.company.staff.find(({ position, flag }) => position === '仓管' && !flag)
  const shelves = Math.ceil(desk.items.length / SHELF)
  if (!shop || !keeper) return
  // With dice of their own, stock checks don't change the bills that are made up after them.
  const dice = new Dice(StockCheck + desk.clock.getDate())
  const from = dice.between(0, shelves - 1) * SHELF
  const lines = desk.items.slice(from, from + SHELF).map((item) => {
    const paperqty = desk.ledger.stock(item, shop.sid).shelf
    const mqty = Math.max(0, paperqty + (dice.chance(0.25) ? dice.pick([-2, -1, 1]) : 0))
    return { ...goodsLine(item.goods, item.goods.units[0]!, shop, mqty, 0, desk.ledger.cost(item.gid), item), paperqty, offsetqty: mqty - paperqty }
  })
  desk.file(StockCheck, keeper, { sinid: shop.sid, sinfullname: shop.fullname, remark: '货架抽盘' }, lines)
}
