import type { Fields } from '../fields'
import type { AttributeValue } from './attributes'
import { baseRecord, type BaseRecord } from './base'
import type { Settings } from './settings'
import type { Store } from './stores'

/** A unit of a product. The first one is the base unit, in which stock is counted. */
export type GoodsUnit = {
  uid: number
  ufullname: string
  unittype: number
  /** 1 on the unit in which the product is usually traded. */
  usetype: number
  unitrate: number
  barcode: string
  prebuyprice: number
  presaleprice: number
  retailprice: number
  /** The operator has to confirm a sale below this price; 0 for no limit. */
  lowestprice: number
  weight: number
  volume: number
  ufixedname: string
}

type OpeningStock = {
  sid: number
  sfullname: string
  initqty: number
  qty: number
  initmoney: null
  deal1name: string
  deal2name: string
  unionkey: string
}

export type Goods = BaseRecord & {
  gid: number
  brandid: number
  barcode: string
  spec: string
  pattern: string
  origin: string
  isputon: number
  orderflag: number
  tag: number
  initqty: number
  usemultiunit: number
  /** The operator has to confirm a sale at less than this percentage of the price; 0 for no limit. */
  lowestdiscount: number
  createtime: string
  units: GoodsUnit[]
  imgs: { url: string, ismainpic: number }[]
  deal1s: AttributeValue[]
  deal2s: AttributeValue[]
  initstock: OpeningStock[]
  /** Further fields that clients have sent. The service doesn't use them, and sends them back unchanged. */
  more: Fields
}

/** The labels that a product can have. Each is a bit in the product's `tag`. */
export const goodsTags = ['新品', '热销', '推荐', '清仓'].map((fullname, at) => ({ fvalue: 2 ** at, fullname }))

export type Brand = BaseRecord & { brandid: number }

export function goods(gid: number, fullname: string, code: string, tnode: string, rest: Partial<Goods> = {}): Goods {
  return {
    ...baseRecord(fullname, code, tnode), gid, brandid: 0, barcode: '', spec: '', pattern: '', origin: '',
    isputon: 1, orderflag: 0, tag: 0, initqty: 0, usemultiunit: 0, lowestdiscount: 0, createtime: '',
    units: [], imgs: [], deal1s: [], deal2s: [], initstock: [], more: {}, ...rest,
  }
}

export function openingStock({ sid, fullname }: Pick<Store, 'sid' | 'fullname'>, qty: number, deal1name = '', deal2name = ''): OpeningStock {
  return {
    sid, sfullname: fullname, initqty: qty, qty, initmoney: null, deal1name, deal2name,
    unionkey: [sid, deal1name, deal2name].join('\u0001'),
  }
}

export const noAttribute: AttributeValue = { dealid: 0, fullname: '', barcode: '' }

/** All variants of a product, grouped by the first attribute. A product without attributes has one variant. */
export const variants = ({ deal1s, deal2s }: Goods) =>
  (deal1s.length ? deal1s : [noAttribute]).flatMap(deal1 => (deal2s.length ? deal2s : [noAttribute]).map(deal2 => ({
    deal1id: deal1.dealid, deal1name: deal1.fullname, deal2id: deal2.dealid, deal2name: deal2.fullname,
    /** A unit's barcode followed by this is the barcode of the variant in that unit. */
    barcodeend: deal1.barcode + deal2.barcode,
  })))

/** All barcodes by which a product is found: its own and those of its units and variants. */
export const barcodesOf = (goods: Goods) => [goods.barcode, ...goods.units.flatMap(({ barcode }) =>
  barcode ? [barcode, ...variants(goods).map(({ barcodeend }) => barcode + barcodeend)] : [])].filter(Boolean)

/** The product without the attributes that the company has switched off, for which bills don't ask. */
export const asTraded = (goods: Goods, { Deal1Enable, Deal2Enable }: Settings): Goods => Deal1Enable && Deal2Enable
  ? goods
  : { ...goods, deal1s: Deal1Enable ? goods.deal1s : [], deal2s: Deal2Enable ? goods.deal2s : [] }

export function attributeIds({ deal1s, deal2s }: Goods, deal1name: string, deal2name: string) {
  const idOf = (values: AttributeValue[], name: string) => values.find(({ fullname }) => fullname === name)?.dealid ?? 0
  return { deal1id: idOf(deal1s, deal1name), deal2id: idOf(deal2s, deal2name) }
}

export const pictureOf = ({ imgs }: Goods) => imgs[0]?.url ?? ''

export const usualUnit = (goods: Goods) => goods.units.find(unit => unit.usetype) ?? goods.units[0]
