/*
 * Defines products and brands, and does the checking when an edited product is saved. `accept`
 * first turns the sent units into records and runs its checks against barcodes and bills, then
 * replaces the units, attribute values and opening stock, in that order, since each step reads
 * what the ones before left behind. New attribute values are added to the company's list on the
 * way. Purchase prices are masked in what goes to operators without the right to see costs.
 */
import { Ledger } from '../books/ledger'
import { grouped } from '../books/turnover'
import { fields, number, records, text, type Fields } from '../fields'
import { figure } from '../figure'
import { HIDDEN, type Call } from '../method'
import { sumQty } from '../money'
import { attribute, type AttributeValue } from '../records/attributes'
import { baseRecord, nextId, TOP } from '../records/base'
import { isGoodsBill, isPosted } from '../records/bills'
import type { Company } from '../records/company'
import { barcodesOf, goods, openingStock, pictureOf, type Brand, type Goods, type GoodsUnit } from '../records/goods'
import { seesCost } from '../records/staff'
import { Refusal } from '../refusal'
import { without, type Kind } from './kind'

export function viewGoods(rows: Goods[], { company, operator }: Call): Fields[] {
  const cost = seesCost(company, operator)
  return rows.map((row) => {
    // Categories can have no units; `unit` is then undefined and the fallbacks below give 0 and
    // empty names.
    const [unit] = row.units
    return {
      ...without(row, 'units', 'imgs', 'deal1s', 'deal2s', 'initstock', 'more'), imgurl: pictureOf(row),
      parentfullname: company.goods.find(parent => parent.gid === row.parentid && !parent.issys)?.fullname ?? '',
      brandfullname: company.brands.find(brand => brand.brandid === row.brandid)?.fullname ?? '',
      uid: unit?.uid ?? 0, ufullname: unit?.ufullname ?? '',
      prebuyprice: cost ? unit?.prebuyprice ?? 0 : HIDDEN,
      presaleprice: unit?.presaleprice ?? 0, retailprice: unit?.retailprice ?? 0,
    }
  })
}

/** The units that an editor has sent. A purchase price that was hidden from the operator stays as it was. */
function goodsUnits(units: Fields[], known: GoodsUnit[]): GoodsUnit[] {
  return units.map((unit, at) => {
    const before = known.find(({ uid }) => uid === Number(unit.uid))
    // The spread keeps further fields that the editor sent; the ones listed after it are converted
    // and win. The first unit is the basic one, so the order of the units matters.
    return {
      ...unit, uid: number(unit.uid), ufullname: text(unit.ufullname || unit.unitname || unit.fullname),
      unittype: at ? 0 : 1, usetype: number(unit.usetype), unitrate: number(unit.unitrate, 1), barcode: text(unit.barcode),
      prebuyprice: figure(unit.prebuyprice, before?.prebuyprice), presaleprice: figure(unit.presaleprice),
      retailprice: figure(unit.retailprice),
      lowestprice: figure(unit.lowestprice, before?.lowestprice), weight: figure(unit.weight), volume: figure(unit.volume),
      ufixedname: at ? `辅助单位${at}` : '基本单位',
    }
  })
}

/** The opening stock that an editor has sent. If the product no longer has a colour or size, its stock is kept without it. */
function openingStocks({ deal1s, deal2s }: Goods, entries: Fields[]) {
  // A name that the product no longer has becomes ''.
  const known = (values: Goods['deal1s'], name: unknown) => values.some(({ fullname }) => fullname === name) ? text(name) : ''
  const stocks = entries.map(entry => openingStock(
    { sid: number(entry.sid), fullname: text(entry.sfullname) }, figure(entry.initqty), known(deal1s, entry.deal1name), known(deal2s, entry.deal2name),
  ))
  // Dropping a colour can make entries alike, so they are merged. If a store has 3 red and 4 blue
  // and the product loses both colours, one entry of 7 without colour remains.
  return [...grouped(stocks, ({ unionkey }) => unionkey).values()].map((same) => {
    const { sid, sfullname: fullname, deal1name, deal2name } = same[0]!
    return openingStock({ sid, fullname }, sumQty(same.map(({ initqty }) => initqty)), deal1name, deal2name)
  })
}

/**
 * The attribute values of a product, found by name. New ones are added to the company's list. The product keeps its own
 * (`before`), even if they were deleted from that list: its bills refer to them.
 */
function attributeValues(company: Company, dealtype: number, values: Fields[], before: AttributeValue[]) {
  return values.map((value) => {
    const fullname = text(value.fullname).trim()
    // The product's own values come first, so a value deleted from the company's list keeps its id
    // here.
    const known = before.find(row => row.fullname === fullname)
      ?? company.attributes.find(row => !row.flag && row.dealtype === dealtype && row.fullname === fullname)
    if (known) return known
    const added = attribute(nextId(company.attributes, row => row.dealid), dealtype, fullname)
    // Added at once, inside the loop: the next new name then gets another id, and the same name
    // sent twice finds this value instead of making a second one.
    company.attributes.push(added)
    return added
  })
}

/**
 * Empty barcodes are dropped, as otherwise all products without one would count as duplicates.
 */
const ownBarcodes = ({ barcode, units }: Pick<Goods, 'barcode' | 'units'>) => [barcode, ...units.map(unit => unit.barcode)].filter(Boolean)

/** Refuses to remove units and attribute values from a product if bills refer to them. */
function checkUse(row: Goods, units: GoodsUnit[], data: Fields, { bills }: Company) {
  // Drafts count too, not only posted bills.
  const lines = bills.filter(bill => isGoodsBill(bill)).flatMap(({ body0 }) => body0.datasource).filter(({ gid }) => gid === row.gid)
  const lost = lines.find(({ muid }) => !units.some(({ uid }) => uid === muid))
  if (lost) throw new Refusal(`单位“${lost.mufullname}”已被单据使用，不能删除`)
  for (const [values, id] of [['deal1s', 'deal1id'], ['deal2s', 'deal2id']] as const) {
    // A list that isn't sent stays unchanged, so it needs no check.
    if (!Array.isArray(data[values])) continue
    const names = records(data[values]).map(({ fullname }) => text(fullname).trim())
    // The ids of the present values whose names are sent again. This reads the old lists in `row`,
    // so the check must run before they are replaced.
    const kept = row[values].filter(({ fullname }) => names.includes(fullname)).map(({ dealid }) => dealid)
    // A line with a value needs that value to be kept. A line without one forbids giving the
    // product its first values: once sold without colour, it can't get colours later.
    if (lines.some(line => line[id] ? !kept.includes(line[id]) : names.length && !row[values].length)) throw new Refusal('商品已被单据使用，不能改变原有属性')
  }
}

export const assortment: Kind<Goods> = {
  title: '商品', key: 'gid', power: 20, chosenfor: [604, 602, 504, 502, 701, 709, 2530], root: TOP, codePrefix: '',
  rows: company => company.goods,
  blank: () => goods(0, '', '', TOP),
  notCopied: ['units', 'imgs', 'deal1s', 'deal2s', 'initstock', 'createtime', 'more'],
  // Only an exact `true` narrows the list to products with `isputon` set.
  fits: (row, { haveshelves }) => haveshelves !== true || !!row.isputon,
  searchTexts: row => [row.spec, ...barcodesOf(row)],
  view: viewGoods,
  detail: (row, call) => ({
    goodsinfo: { ...row.more, ...viewGoods([row], call)[0] },
    goodsunit: seesCost(call.company, call.operator) ? row.units : row.units.map(unit => ({ ...unit, prebuyprice: HIDDEN })),
    imgs: { datasource: row.imgs }, deal1s: row.deal1s, deal2s: row.deal2s, initstock: row.initstock,
  }),
  accept(row, data, call) {
    const { company } = call
    const { disablebarcoderepet, ...info } = fields(data.goodsinfo)
    const units = goodsUnits(records(data.goodsunit), row.units)
    if (!row.isparent && !units.length) throw new Refusal('请至少录入一个单位')
    // Quantities are divided by this rate in `goodsRows`.
    if (units.some(({ unitrate }) => unitrate <= 0)) throw new Refusal('单位换算率必须大于0')
    if (units.some(({ prebuyprice, presaleprice, retailprice }) => Math.min(prebuyprice, presaleprice, retailprice) < 0)) throw new Refusal('价格不能小于0')
    // Only barcodes new to this product are checked, so a duplicate that was accepted once doesn't
    // stop later edits.
    const fresh = ownBarcodes({ barcode: text(info.barcode), units }).filter(barcode => !ownBarcodes(row).includes(barcode))
    // Barcodes of products and of their units are compared together: a product's code may clash
    // with another's unit.
    const taken = company.goods.some(other => other !== row && ownBarcodes(other).some(barcode => fresh.includes(barcode)))
    if (taken && !disablebarcoderepet) throw new Refusal('coderepeat')
    // The last check; the record must be untouched up to here.
    checkUse(row, units, data, company)
    row.units = units
    const known = viewGoods([row], call)[0]!
    // Sent fields that the view doesn't know are kept in `more`, on top of earlier ones. `detail`
    // spreads `more` first, so the view's own fields win when read back.
    row.more = { ...row.more, ...Object.fromEntries(Object.entries(info).filter(([name]) => !(name in known))) }
    if (Array.isArray(data.imgs)) row.imgs = records(data.imgs) as never
    // Both lists of values must be set before the opening stock, which is checked against their
    // names.
    if (Array.isArray(data.deal1s)) row.deal1s = attributeValues(company, 0, records(data.deal1s), row.deal1s)
    if (Array.isArray(data.deal2s)) row.deal2s = attributeValues(company, 1, records(data.deal2s), row.deal2s)
    // Stored stock passes through as well when none is sent, because the values may have changed.
    row.initstock = openingStocks(row, Array.isArray(data.initstock) ? records(data.initstock) : row.initstock)
    row.initqty = sumQty(row.initstock.map(stock => stock.initqty))
    row.usemultiunit = row.units.length > 1 ? 1 : 0
  },
  undeletable(row, company) {
    const ledger = new Ledger(company)
    // Looks at each store separately, so a surplus in one can't cancel out a shortage in another.
    if (company.stores.some(({ sid }) => ledger.holds({ gid: row.gid }, sid))) return `“${row.fullname}”还有库存，不能删除`
    // Posted bills don't block the deletion, only drafts do.
    const drafted = company.bills.some(bill => !isPosted(bill) && isGoodsBill(bill) && bill.body0.datasource.some(({ gid }) => gid === row.gid))
    return drafted && `草稿单据中还有“${row.fullname}”，不能删除`
  },
}

export const brands: Kind<Brand> = {
  title: '品牌', key: 'brandid', power: 20, chosenfor: [], root: TOP, codePrefix: 'P',
  rows: company => company.brands,
  blank: () => ({ ...baseRecord('', '', TOP), brandid: 0 }),
  view: rows => rows.map(row => ({ ...row })),
  undeletable: (row, company) => company.goods.some(goods => goods.brandid === row.brandid) && '该品牌下还有商品，不能删除',
}
