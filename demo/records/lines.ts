import { cents, sumMoney, tidyQty, toMoney, yuan } from '../money'
import type { AttributeValue } from './attributes'
import { blankGoodsLine, type GoodsLine } from './bills'
import { pictureOf, type Goods, type GoodsUnit } from './goods'
import { skuId } from './sku'
import type { Store } from './stores'

/** The fields of a line that come from its product and unit. */
export function goodsFields(goods: Goods, unit: GoodsUnit, deal1id = 0, deal2id = 0) {
  const nameOf = (values: AttributeValue[], id: number) => values.find(({ dealid }) => dealid === id)?.fullname ?? ''
  return {
    gid: goods.gid, skuid: skuId({ gid: goods.gid, deal1id, deal2id }), gcode: goods.code, gfullname: goods.fullname,
    spec: goods.spec, imgurl: pictureOf(goods), muid: unit.uid, mufullname: unit.ufullname, qtyrate: unit.unitrate,
    deal1id, deal1name: nameOf(goods.deal1s, deal1id), deal2id, deal2name: nameOf(goods.deal2s, deal2id),
  }
}

/** A line at this price, without discount or tax. */
export function goodsLine(
  goods: Goods, unit: GoodsUnit, store: Store, mqty: number, mprice: number, cost: number, variant?: { deal1id: number, deal2id: number },
): GoodsLine {
  const money = toMoney(mprice * mqty)
  return {
    ...blankGoodsLine(), ...goodsFields(goods, unit, variant?.deal1id, variant?.deal2id),
    barcode: unit.barcode, mqty, qty: tidyQty(mqty * unit.unitrate),
    mprice, price: toMoney(mprice / unit.unitrate), srcprice: mprice, totalmoney: money, discountmoney1: money, mdiscountprice1: mprice,
    taxedmoney: money, mtaxedprice: mprice, discountmoney: money, mdiscountprice: mprice,
    ...lineCost(cost, unit.unitrate, mqty), sid: store.sid, sfullname: store.fullname,
  }
}

export function lineCost(cost: number, qtyrate: number, mqty: number) {
  const costprice = cost * qtyrate
  return { costprice, costmoney: toMoney(costprice * mqty) }
}

/**
 * A line for a part (`mqty`) of another line's quantity, with its share of the money. `taken` is the quantity that earlier
 * parts took: with it, the rounded shares of all parts add up to the money of the whole line. `earlier` holds the lines
 * of those parts if they may have been rounded in another way: their own money counts, unless their price was changed.
 */
export function partOfLine(line: GoodsLine, taken: number, mqty: number, earlier: GoodsLine[] = []): GoodsLine {
  const samePrice = earlier.length > 0 && earlier.every(part => part.mprice === line.mprice && part.discount === line.discount)
  const share = (field: 'totalmoney' | 'discountmoney1' | 'discountmoney' | 'taxedmoney' | 'cutofftaxedmoney' | 'costmoney') => {
    const upTo = (qty: number) => cents(line[field] * (line.mqty ? qty / line.mqty : 0))
    const before = samePrice ? cents(sumMoney(earlier.map(part => part[field]))) : upTo(taken)
    return yuan(upTo(taken + mqty) - before)
  }
  const [discountmoney1, discountmoney, taxedmoney] = [share('discountmoney1'), share('discountmoney'), share('taxedmoney')]
  const reduction = yuan(cents(discountmoney1) - cents(discountmoney))
  return {
    ...line, mqty, qty: tidyQty(mqty * line.qtyrate), totalmoney: share('totalmoney'), discountmoney1, discountmoney, taxedmoney,
    taxmoney: yuan(cents(taxedmoney) - cents(discountmoney)), cutofftaxedmoney: share('cutofftaxedmoney'),
    discountamount: reduction, cutoffmoney: reduction, costmoney: share('costmoney'),
  }
}
