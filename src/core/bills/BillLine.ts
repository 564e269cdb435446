/** One of the units in which a product is sold. */
export interface GoodsUnit {
  uid: number
  unitname: string
  /** 1 for the base unit. */
  unittype: number
  /** Base units in one of this unit. */
  unitrate?: number
}

/** How many base units are in one of this unit, if that is known. */
export const unitRateOf = (unit?: GoodsUnit) => unit?.unittype === 1 ? 1 : unit?.unitrate

/** The fields that a line takes over from the row from which its product was chosen. */
export interface GoodsDetails {
  gid?: number
  /** Stands for the product together with its attribute values, such as colour and size. */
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
 * A product on a bill. Quantities and prices are for the line's unit unless a field says otherwise.
 * A discount of 90 means 90 % of the price.
 */
export interface BillLine extends GoodsDetails {
  gcode?: string
  gfullname?: string
  remark?: string
  isgift?: number

  muid?: number
  /** Some sources name the line's unit here. Where both are given, this one counts, not `muid`. */
  uid?: number
  mufullname?: string
  /** Base units in one of the line's unit. Where it is missing, `nqtyrate` counts. */
  qtyrate?: number
  nqtyrate?: number
  mqty?: number
  /** In base units. */
  qty?: number

  mprice?: number
  /** The price of a base unit. */
  price?: number
  /** The price in the price list; on a gift, the price that the line had before. */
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
  /** That share without tax, less what was paid by points and coupons. */
  cutoffmoney?: number
  discountamount?: number
  scoremoney?: number
  couponmoney?: number

  costmoney?: number
  /** The stock that the search for products gives as `qty`. */
  realqty?: number
  /** The stock that the search gives as `realqty`. The line editor shows it. */
  real_qty?: number
  deal3id?: number
  /** On an order: the quantity that is still to be received or delivered. */
  canpostedinqty?: number
  canpostedoutqty?: number
  /** The line of the order to which a delivery or a return belongs. */
  frombilldetailid?: number | string

  /** Only in the line editor: the operator has changed the line. */
  _isChanged?: boolean
  /** Only in the line editor: the switch that makes the line a gift. */
  checkgift?: boolean
  /** The line is ticked on the page that delivers or receives an order. */
  _checked?: boolean
}

/** The name of a line's product with colour and size: several lines may differ in nothing else. */
export function goodsName({ gfullname, deal1name, deal2name }: BillLine): string {
  return [gfullname, deal1name, deal2name].filter(Boolean).join(' ')
}

/** What tells products of the same name apart. A specification that the name contains already is left out. */
export function goodsTraits({ gfullname, spec, deal1name, deal2name }: BillLine): string {
  return [gfullname?.includes(spec ?? '') ? '' : spec, deal1name, deal2name].filter(Boolean).join(' ')
}

/** The full name, for questions and messages about a product. */
export function goodsNameAndTraits(line: BillLine): string {
  return [line.gfullname, goodsTraits(line)].filter(Boolean).join(' ')
}

/** The full name with the unit, for dialogs in which a quantity or a price is typed. */
export function goodsInUnit(line: BillLine): string {
  return [goodsNameAndTraits(line), line.mufullname && `/${line.mufullname}`].filter(Boolean).join(' ')
}
