import { Ledger } from '../books/ledger'
import { PriceList } from '../books/prices'
import { text, type Fields } from '../fields'
import type { Call } from '../method'
import { tidyQty, toMoney } from '../money'
import { asTraded, barcodesOf, usualUnit, type Goods } from '../records/goods'
import { skuId } from '../records/sku'
import { seesCost } from '../records/staff'
import { viewGoods } from './goods'

interface Asked {
  /** The store whose stock is given; all stores if left out. */
  sid?: number
  did?: number
  billtype?: number
  ledger?: Ledger
}

/** Reads from a list's conditions for which bill the products are. */
export const askedFor = (condition: Fields): Asked => ({
  sid: Number(condition.sid) || undefined,
  did: Number(condition.did) || 0,
  billtype: Number(condition.billtype) || 0,
})

/** Products as bills need them, with the stock and the price of each variant in each unit. */
export function goodsRows(rows: Goods[], call: Call, asked: Asked): Fields[] {
  const { company, operator } = call
  const { sid, did = 0, billtype = 0, ledger = new Ledger(company) } = asked
  const prices = new PriceList(company, did, billtype)
  const store = company.stores.find(row => row.sid === sid)
  const cost = seesCost(company, operator)
  const views = viewGoods(rows, call)
  return rows.map((goods, at) => {
    const row = asTraded(goods, company.settings)
    const skus = ledger.variantsOf(goods).flatMap(({ barcodeend, ...variant }) => {
      const { book, shelf } = ledger.stock({ gid: row.gid, ...variant }, sid)
      return row.units.map(unit => ({
        gid: row.gid, skuid: skuId({ gid: row.gid, ...variant }), ...variant, deal3id: 0,
        uid: unit.uid, uname: unit.ufullname, ufullname: unit.ufullname, unitrate: unit.unitrate, barcode: unit.barcode && unit.barcode + barcodeend,
        price: prices.buying && !cost ? 0 : prices.price(row, unit, variant), retailprice: unit.retailprice,
        qty: tidyQty(book / unit.unitrate), realqty: tidyQty(shelf / unit.unitrate),
        ...(cost ? { prebuyprice: unit.prebuyprice, costprice: toMoney(ledger.cost(row.gid) * unit.unitrate) } : {}),
      }))
    })
    const usual = usualUnit(row)
    const all = ledger.stock({ gid: row.gid }, sid)
    const rate = usual?.unitrate ?? 1
    return {
      ...views[at], ...skus.find(sku => sku.uid === usual?.uid),
      qty: tidyQty(all.book / rate), realqty: tidyQty(all.shelf / rate),
      ...(store ? { sid: store.sid, sfullname: store.fullname } : {}),
      usedeal1: row.deal1s.length ? 1 : 0, usedeal2: row.deal2s.length ? 1 : 0,
      unitlist: unitList(row), skus,
    }
  })
}

export const unitList = ({ units }: Goods) =>
  units.map(({ uid, ufullname, unittype, usetype, unitrate }) => ({ uid, unitname: ufullname, unittype, usetype, unitrate }))

/**
 * The products with the scanned barcodes, one row for each variant and unit. The barcode of a product, or of one of its
 * units, gives all variants, and the operator chooses among them.
 */
export function scannedRows(call: Call): Fields[] {
  const scanned = text(call.data.barcodes).split(/[,\s]+/).filter(Boolean)
  const found = call.company.goods.filter(row => !row.flag && !row.isparent && barcodesOf(row).some(barcode => scanned.includes(barcode)))
  return goodsRows(found, call, askedFor(call.data)).flatMap((row, at) => {
    const { barcode, units } = found[at]!
    const whole = units.filter((unit, at) => scanned.includes(unit.barcode) || !at && scanned.includes(barcode)).map(({ uid }) => uid)
    return (row.skus as Fields[]).filter(sku => whole.includes(Number(sku.uid)) || scanned.includes(text(sku.barcode))).map(sku => ({ ...row, ...sku, skus: undefined }))
  })
}
