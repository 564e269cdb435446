/** One of the units in which goods are sold. */
export interface GoodsUnit {
  uid: number
  unitname: string
  /** 1 for the base unit. */
  unittype: number
  /** Base units in one of this unit. */
  unitrate?: number
}

/** How many base units it holds; nothing where that isn't known. */
export const unitRateOf = (unit?: GoodsUnit) => unit?.unittype === 1 ? 1 : unit?.unitrate

/** What a goods line takes over from the row it was chosen from. */
export interface GoodsDetails {
  gid?: number
  /** The goods with its attribute values. */
  skuid?: number
  spec?: string
  origin?: string
  pattern?: string
  tnode?: string
  brandfullname?: string
  barcode?: string
  imgurl?: string
  comment?: string
  uf1?: string
  uf2?: string
  uf3?: string
  uf4?: string
  uf5?: string
  shelflife?: number
  shelflifetype?: number
  isserial?: number
  serials?: unknown
  serial?: unknown
  batchs?: unknown
  isbatchno?: number
  usemultiunit?: number
  usedeal1?: number
  usedeal2?: number
  deal1id?: number
  deal1name?: string
  deal2id?: number
  deal2name?: string
  unitlist?: GoodsUnit[]
  sid?: number
  sfullname?: string
  discount?: number
  tax?: number
  retailprice?: number
  usaleprice?: number
  prebuyprice?: number
  costprice?: number
  canuseqty?: number
  paperqty?: number
  offsetqty?: number
}

/**
 * A goods line of a bill. Quantities and prices count in the line's unit where nothing else is said.
 * A discount of 90 means 90 % of the price.
 */
export interface BillLine extends GoodsDetails {
  gcode?: string
  gfullname?: string
  remark?: string
  isgift?: number

  muid?: number
  /** The line's unit as some sources name it; it goes before `muid`. */
  uid?: number
  mufullname?: string
  /** Base units in one unit of the line; `nqtyrate` stands in where there is none. */
  qtyrate?: number
  nqtyrate?: number
  mqty?: number
  /** In base units. */
  qty?: number

  mprice?: number
  /** Of a base unit. */
  price?: number
  /** The price list's price, or the one that a gift had before. */
  srcprice?: number
  buydiscount?: number
  salediscount?: number

  /** Before the line's discount. */
  totalmoney?: number
  /** After the line's discount, before tax. */
  discountmoney1?: number
  mdiscountprice1?: number
  /** With tax, less the line's share of the bill discount. */
  taxedmoney?: number
  mtaxedprice?: number
  taxmoney?: number
  /** After both discounts, before tax. */
  discountmoney?: number
  mdiscountprice?: number

  /** The line's share of the bill discount, tax included. */
  cutofftaxedmoney?: number
  /** The same without tax, less what points and coupons paid. */
  cutoffmoney?: number
  discountamount?: number
  scoremoney?: number
  couponmoney?: number

  costmoney?: number
  /** Stock as the search gives it under `qty`. */
  realqty?: number
  /** Stock as the search gives it under `realqty`; the line editor shows it. */
  real_qty?: number
  deal3id?: number
  /** What is left to receive or to deliver of an order's line. */
  canpostedinqty?: number
  canpostedoutqty?: number
  /** The line of the order to which a delivery or a return belongs. */
  frombilldetailid?: number | string

  /** The line editor's: the copy was changed; its gift switch. */
  _isChanged?: boolean
  checkgift?: boolean
  /** Ticked on the page that delivers or receives. */
  _checked?: boolean
}

/** With colour and size: lines of one article may differ in nothing else. */
export function goodsName({ gfullname, deal1name, deal2name }: BillLine): string {
  return [gfullname, deal1name, deal2name].filter(Boolean).join(' ')
}

/** What tells goods of one name apart. Some shops write size and model into the name as well. */
export function goodsTraits({ gfullname, spec, deal1name, deal2name }: BillLine): string {
  return [gfullname?.includes(spec ?? '') ? '' : spec, deal1name, deal2name].filter(Boolean).join(' ')
}

/** Where an operator has to know which goods are meant. */
export function goodsNameAndTraits(line: BillLine): string {
  return [line.gfullname, goodsTraits(line)].filter(Boolean).join(' ')
}

/** Whose quantity or price is typed. */
export function goodsInUnit(line: BillLine): string {
  return [goodsNameAndTraits(line), line.mufullname && `/${line.mufullname}`].filter(Boolean).join(' ')
}
