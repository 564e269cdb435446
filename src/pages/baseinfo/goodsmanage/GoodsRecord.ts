/*
 * One goods as the service keeps it. Its records carry more fields than are named here: a page changes
 * those that it knows in the record that it was given, and the others travel back as they came.
 */

/** As loaded; it is saved with `imgs` as a plain list. */
export interface GoodsRecord {
  goodsinfo: GoodsInfo
  /** The base unit first. */
  goodsunit?: GoodsUnit[]
  /** The main picture first. */
  imgs?: { datasource?: GoodsImage[] }
  deal1s?: AttributeValue[]
  deal2s?: AttributeValue[]
  initstock?: OpeningStockEntry[]
}

export interface GoodsInfo {
  /** 0: not saved yet. */
  gid: number
  code: string
  fullname: string
  /** By which it is found quickly. */
  easycode: string
  barcode: string
  parentid: number | string
  parentfullname: string
  brandid: number | string
  brandfullname: string
  spec: string
  pattern: string
  origin: string
  memo: string
  /** Its place among the others. */
  orderflag: number | string
  /** 1: offered in the online shop. */
  isputon: number
  /** The bits of its tags. */
  tag: number
  /** 1: deleted. */
  flag: number
  /** Opening stock of all stores and variants, in base units. */
  initqty: number
  /** The operator wants the barcode in spite of the other goods that has it. */
  disablebarcoderepet: boolean
}

/** A price, weight or volume as typed; "**" where the operator may not see it. */
export type TypedNumber = number | string

export interface GoodsUnit {
  uid: number | string
  ufullname: string
  /** 1: the base unit. */
  unittype: number
  /** 1: the unit in which the goods is usually traded. One of them is. */
  usetype: number
  /** Base units in one of this unit. */
  unitrate: number
  barcode?: string
  prebuyprice?: TypedNumber
  presaleprice?: TypedNumber
  retailprice?: TypedNumber
  weight?: TypedNumber
  volume?: TypedNumber
  /** "基本单位", "辅助单位1" …: written with each save. */
  ufixedname?: string
}

export interface GoodsImage {
  url: string
  ismainpic?: number
  md5?: string
}

/** A colour, a size. The name tells it apart from the goods' other values; one typed with the goods has nothing else. */
export interface AttributeValue {
  fullname: string
  dealid?: number
  code?: string
  barcode?: string
  /** 0: the first attribute, 1: the second. */
  dealtype?: number | string
  flag?: number
}

/** One variant of a goods; without values of an attribute that name is empty. */
export interface GoodsSku {
  deal1name: string
  deal2name: string
}

export interface OpeningStockEntry extends GoodsSku {
  sid: number | string
  sfullname: string
  /** Above 0, in base units. */
  initqty: number
  /** The same. */
  qty: number
  /** See `unionKey`. */
  unionkey: string
  initmoney: null
}

/** Names a variant in a store. */
export const unionKey = (sid: number | string, { deal1name, deal2name }: Partial<GoodsSku>) => [sid, deal1name, deal2name].join('\u0001')

export interface GoodsTag {
  /** Its bit in `tag`. */
  fvalue: number
  fullname: string
}
