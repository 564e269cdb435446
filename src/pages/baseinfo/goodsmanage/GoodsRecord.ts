/*
 * A product as the service keeps it. The records have more fields than are named here: pages change the
 * fields that they know in the loaded record, and send the others back with it.
 */

/** A product as it is loaded. It is saved with `imgs` as a plain list. */
export interface GoodsRecord {
  goodsinfo: GoodsInfo
  /** The base unit comes first. */
  goodsunit?: GoodsUnit[]
  /** The main picture comes first. */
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
  /** A short text to search for: at first the initials of the name. */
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
  /** Sorts the products in lists. */
  orderflag: number | string
  /** 1: offered in the online shop. */
  isputon: number
  /** The bits of the product's tags, added up. */
  tag: number
  /** 1: deleted. */
  flag: number
  /** Opening stock of all stores and variants, in base units. */
  initqty: number
  /** The operator wants the barcode although another product has it. */
  disablebarcoderepet: boolean
}

/** A price, weight or volume as typed; "**" where the operator may not see it. */
export type TypedNumber = number | string

export interface GoodsUnit {
  uid: number | string
  ufullname: string
  /** 1: the base unit. */
  unittype: number
  /** 1: the unit in which the product is usually traded. Each product has one such unit. */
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

/**
 * A value of an attribute, such as a colour or a size. The name tells it apart from the other values of a product.
 * A value that was typed in the product's editor has no other fields yet.
 */
export interface AttributeValue {
  fullname: string
  dealid?: number
  code?: string
  barcode?: string
  /** 0: the first attribute, 1: the second. */
  dealtype?: number | string
  flag?: number
}

/** One variant of a product. The name is empty for an attribute of which the product has no values. */
export interface GoodsSku {
  deal1name: string
  deal2name: string
}

export interface OpeningStockEntry extends GoodsSku {
  sid: number | string
  sfullname: string
  /** Above 0, in base units. */
  initqty: number
  /** The same as `initqty`. */
  qty: number
  /** See `unionKey`. */
  unionkey: string
  initmoney: null
}

/** The key of a variant in a store. */
export const unionKey = (sid: number | string, { deal1name, deal2name }: Partial<GoodsSku>) => [sid, deal1name, deal2name].join('\u0001')

export interface GoodsTag {
  /** The tag's bit in `tag` of a product. */
  fvalue: number
  fullname: string
}
