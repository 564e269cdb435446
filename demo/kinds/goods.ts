import { fields, text, type Call, type Fields } from '../method'
import { sumQty } from '../money'
import { attribute } from '../records/attributes'
import { baseRecord, TOP } from '../records/base'
import type { Company } from '../records/company'
import { goods, openingStock, usualUnit, type Brand, type Goods, type GoodsUnit } from '../records/goods'
import { seesCost } from '../records/staff'
import { Refusal } from '../refusal'
import { HIDDEN, records, without, type Kind } from './kind'

export function viewGoods(rows: Goods[], { company, operator }: Call): Fields[] {
  const cost = seesCost(company, operator)
  return rows.map((row) => {
    const unit = usualUnit(row)
    return {
      ...without(row, 'units', 'imgs', 'deal1s', 'deal2s', 'initstock'), imgurl: row.imgs[0]?.url ?? '',
      parentfullname: company.goods.find((parent) => parent.gid === row.parentid && !parent.issys)?.fullname ?? '',
      brandfullname: company.brands.find((brand) => brand.brandid === row.brandid)?.fullname ?? '',
      uid: unit?.uid ?? 0, ufullname: unit?.ufullname ?? '',
      prebuyprice: cost ? unit?.prebuyprice ?? 0 : HIDDEN,
      presaleprice: unit?.presaleprice ?? 0, retailprice: unit?.retailprice ?? 0,
    }
  })
}

const number = (value: unknown, known = 0) => Number.isFinite(Number(value)) ? Number(value) : known

/** Units as the goods editor sends them; a hidden purchase price stays what it was. */
function goodsUnits(units: Fields[], known: GoodsUnit[]): GoodsUnit[] {
  return units.map((unit, at) => {
    const before = known.find(({ uid }) => uid === Number(unit.uid))
    return {
      uid: number(unit.uid), ufullname: text(unit.ufullname || unit.unitname || unit.fullname),
      unittype: at ? 0 : 1, usetype: number(unit.usetype), unitrate: number(unit.unitrate, 1), barcode: text(unit.barcode),
      prebuyprice: number(unit.prebuyprice, before?.prebuyprice), presaleprice: number(unit.presaleprice),
      retailprice: number(unit.retailprice),
      lowestprice: number(unit.lowestprice, before?.lowestprice), weight: number(unit.weight), volume: number(unit.volume),
      ufixedname: at ? `辅助单位${at}` : '基本单位',
    }
  })
}

const openingEntry = (entry: Fields) => openingStock(
  { sid: number(entry.sid), fullname: text(entry.sfullname) }, number(entry.initqty), text(entry.deal1name), text(entry.deal2name),
)

/** Values typed with the goods are the company's from now on; known ones are found by their name. */
function attributeValues(company: Company, dealtype: number, values: Fields[]) {
  return values.map((value) => {
    const fullname = text(value.fullname).trim()
    const known = company.attributes.find((row) => !row.flag && row.dealtype === dealtype && row.fullname === fullname)
    if (known) return known
    const added = attribute(Math.max(0, ...company.attributes.map((row) => row.dealid)) + 1, dealtype, fullname)
    company.attributes.push(added)
    return added
  })
}

export const assortment: Kind<Goods> = {
  title: '商品', key: 'gid', power: 20, chosenfor: [604, 602, 504, 502, 701, 709, 2530], root: TOP, codePrefix: '',
  rows: (company) => company.goods,
  blank: () => goods(0, '', '', TOP),
  own: ['units', 'imgs', 'deal1s', 'deal2s', 'initstock', 'createtime'],
  words: (row) => [row.barcode, row.spec, ...row.units.map((unit) => unit.barcode)],
  view: viewGoods,
  detail: (row, call) => ({
    goodsinfo: viewGoods([row], call)[0],
    goodsunit: seesCost(call.company, call.operator) ? row.units : row.units.map((unit) => ({ ...unit, prebuyprice: HIDDEN })),
    imgs: { datasource: row.imgs }, deal1s: row.deal1s, deal2s: row.deal2s, initstock: row.initstock,
  }),
  accept(row, data, { company }) {
    const barcode = text(fields(data.goodsinfo).barcode)
    const taken = barcode && company.goods.some((other) => other !== row && other.barcode === barcode)
    if (taken && !fields(data.goodsinfo).disablebarcoderepet) throw new Refusal('coderepeat')
    const units = goodsUnits(records(data.goodsunit), row.units)
    if (!row.isparent && !units.length) throw new Refusal('请至少录入一个单位')
    row.units = units
    if (Array.isArray(data.imgs)) row.imgs = records(data.imgs) as never
    if (Array.isArray(data.deal1s)) row.deal1s = attributeValues(company, 0, records(data.deal1s))
    if (Array.isArray(data.deal2s)) row.deal2s = attributeValues(company, 1, records(data.deal2s))
    if (Array.isArray(data.initstock)) row.initstock = records(data.initstock).map(openingEntry)
    row.initqty = sumQty(row.initstock.map((stock) => stock.initqty))
    row.usemultiunit = row.units.length > 1 ? 1 : 0
  },
}

export const brands: Kind<Brand> = {
  title: '品牌', key: 'brandid', power: 20, chosenfor: [], root: TOP, codePrefix: 'P',
  rows: (company) => company.brands,
  blank: () => ({ ...baseRecord('', '', TOP), brandid: 0 }),
  view: (rows) => rows.map((row) => ({ ...row })),
  kept: (row, company) => company.goods.some((goods) => goods.brandid === row.brandid) && '该品牌下还有商品，不能删除',
}
