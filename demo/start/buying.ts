/*
 * Makes up the bills that move goods into the main store, back to a supplier and on to the shop.
 * Each function chooses products by their stock, builds lines from them and files one bill through
 * the desk, or none if no product qualifies. The first store of the desk serves as the main store
 * and the second as the shop.
 */
import { cents, yuan } from '../money'
import { Purchase, PurchaseReturn, Transfer, type Bill, type GoodsLine } from '../records/bills'
import { dealerFields, type Dealer } from '../records/dealers'
import { goodsLine } from '../records/lines'
import { deliver } from './delivering'
import type { Desk } from './desk'

/**
 * Products and suppliers are linked only by name: the first brand whose name occurs in the
 * supplier's full name counts. Without such a brand, the id compared is undefined and no product
 * with a numbered brand matches.
 */
function goodsOf({ company, items }: Desk, supplier: Dealer) {
  const brand = company.brands.find(({ fullname }) => supplier.fullname.includes(fullname))
  return items.filter(({ goods }) => goods.brandid === brand?.brandid)
}

/** Buys what has run low in the main store, in the largest unit of each product. */
export function restock(desk: Desk, supplier: Dealer) {
  const store = desk.stores[0]!
  const lines = goodsOf(desk, supplier).flatMap((item) => {
    const missing = item.full - desk.stock(item)
    // Small gaps wait: of a full stock of 180, more than 45 must be missing.
    if (missing <= item.full * 0.25) return []
    // Relies on the units being listed with the largest last.
    const unit = item.goods.units.at(-1)!
    const mprice = yuan(cents(unit.prebuyprice * (0.98 + desk.dice.roll() * 0.05)))
    // Rounding up may go past the full stock: 50 missing pieces make 9 boxes of 6, or 54. The last
    // price is per base unit, hence the division.
    return [goodsLine(item.goods, unit, store, Math.ceil(missing / unit.unitrate), mprice, mprice / unit.unitrate, item)]
  })
  if (!lines.length) return
  const purchase = desk.file(Purchase, desk.staff('采购'), {
    ...dealerFields(supplier), sinid: store.sid, sinfullname: store.fullname,
  }, lines) as Bill<GoodsLine>
  if (desk.dice.chance(0.9)) deliver(desk, purchase)
}

export function sendBack(desk: Desk) {
  const supplier = desk.dice.pick(desk.suppliers)
  const store = desk.stores[0]!
  const choices = goodsOf(desk, supplier)
  if (!choices.length) return
  const item = desk.dice.pick(choices)
  const unit = item.goods.units[0]!
  // Leaves enough in the store for the one to five pieces sent back.
  if (desk.available(item, store) < 10) return
  const line = goodsLine(item.goods, unit, store, desk.dice.between(1, 5), unit.prebuyprice, desk.ledger.cost(item.gid), item)
  desk.file(PurchaseReturn, desk.staff('采购'), {
    ...dealerFields(supplier), soutid: store.sid, soutfullname: store.fullname,
    remark: '质量问题退厂',
  }, [line])
}

/** Transfers products that have run low in the shop from the main store. */
export function fillShop(desk: Desk) {
  const [main, shop] = desk.stores
  if (!main || !shop) return
  const lines = desk.items.flatMap((item) => {
    const full = Math.round(item.full / 5)
    // Takes at most half of what the main store has available, so that the shop can't empty it.
    const qty = Math.min(full - desk.stock(item, shop), Math.floor(desk.available(item, main) / 2))
    // Skips transfers below half of the shop's full stock. With 36 as full, 10 there and 40
    // available in the main store, 20 pieces go. The test for more than 0 matters when `full` is
    // 0.
    return qty > 0 && qty >= full / 2 ? [goodsLine(item.goods, item.goods.units[0]!, main, qty, 0, desk.ledger.cost(item.gid), item)] : []
  })
  if (!lines.length) return
  desk.file(Transfer, desk.staff('仓管'), {
    soutid: main.sid, soutfullname: main.fullname, sinid: shop.sid, sinfullname: shop.fullname,
    remark: '门市补货',
  }, lines)
}
