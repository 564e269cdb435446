import { fixPrice } from '@/core/formatter'
import { namesOf, skusOf } from './editor/GoodsVariants'
import type { AttributeValue, GoodsSku, GoodsUnit, TypedNumber } from './GoodsRecord'

const priceFields = ['prebuyprice', 'presaleprice', 'retailprice', 'presaleprice1', 'presaleprice2'] as const
export type PriceField = typeof priceFields[number]

/** The prices of one unit of a variant, and its barcode with the parts from which it can be composed. */
export interface PriceRow extends GoodsSku, Record<PriceField, TypedNumber> {
  ufullname: string
  unitrate: number
  unitbarcode: string
  deal1barcode: string
  deal2barcode: string
  barcode: string
}

/** The prices of one variant, unit by unit. */
interface SkuPrices extends GoodsSku {
  plus: PriceRow[]
  /** Not used here, only handed back. */
  initstock: unknown
}

/** Attribute values as openers pass them. */
type CodedValue = AttributeValue & { dealbarcode?: string }

export interface PricedGoods {
  attr1datas: CodedValue[]
  attr2datas: CodedValue[]
  goodsunit: GoodsUnit[]
  /** The prices that an earlier visit to the page handed back. */
  skus?: SkuPrices[]
}

const isSku = ({ deal1name, deal2name }: GoodsSku) => (other: GoodsSku) => other.deal1name === deal1name && other.deal2name === deal2name

/** The ways to compose a barcode. */
export const barcodeFormats = [
  (row: PriceRow) => row.unitbarcode + row.deal1barcode + row.deal2barcode,
  (row: PriceRow) => row.deal1barcode + row.deal2barcode + row.unitbarcode,
  // The operator types the barcode.
  () => '',
]

/** A row for each unit of each variant. */
export function priceRows({ attr1datas, attr2datas, goodsunit, skus = [] }: PricedGoods): PriceRow[] {
  const barcodeOf = (values: CodedValue[], name: string) => {
    const value = values.find(({ fullname }) => fullname === name)
    return value?.dealbarcode || value?.barcode || ''
  }
  return skusOf(namesOf(attr1datas), namesOf(attr2datas)).flatMap(sku => goodsunit.map(({ ufullname, unitrate, barcode = '' }) => {
    const row: PriceRow = {
      ...sku, ufullname, unitrate, unitbarcode: barcode, barcode: '',
      deal1barcode: barcodeOf(attr1datas, sku.deal1name), deal2barcode: barcodeOf(attr2datas, sku.deal2name),
      prebuyprice: '', presaleprice: '', retailprice: '', presaleprice1: '', presaleprice2: '',
    }
    if (!skus.length) row.barcode = barcodeFormats[0]!(row)
    const known = skus.filter(isSku(sku)).flatMap(({ plus }) => plus).filter(known => known.ufullname === ufullname).at(-1)
    return known ? { ...row, ...pricesOf(known), barcode: known.barcode } : row
  }))
}

const pricesOf = (row: PriceRow, convert = (price: TypedNumber) => price) =>
  Object.fromEntries(priceFields.map(field => [field, convert(row[field])])) as Record<PriceField, TypedNumber>

export const pricesBelowZero = (rows: Partial<Record<PriceField, TypedNumber>>[]) =>
  rows.some(row => priceFields.some(field => Number(row[field]) < 0)) && '价格不能小于0'

interface CopyRules {
  /** Copy to all rows with the same unit. */
  sameprice: boolean
  /** Convert for the variant's other units, by their rates. */
  scaleprice: boolean
}

/** Copies the prices and the barcode of the edited row to the rows that the rules name. */
export function copyPrices(rows: PriceRow[], edited: PriceRow, { sameprice, scaleprice }: CopyRules) {
  for (const row of rows) {
    if (row === edited) continue
    const sameUnit = row.ufullname === edited.ufullname
    if (sameUnit ? !sameprice : !scaleprice || !(sameprice || isSku(edited)(row))) continue
    // The edited unit may itself hold several base units.
    const rate = sameUnit ? 1 : (row.unitrate || 1) / (edited.unitrate || 1)
    Object.assign(row, pricesOf(edited, price => sameUnit ? price : fixPrice(Number(price) * rate)), { barcode: edited.barcode })
  }
}

/** The prices as they are handed back: variant by variant, and within each unit by unit. */
export const pricesBySku = (rows: PriceRow[], { attr1datas, attr2datas, skus = [] }: PricedGoods): SkuPrices[] =>
  skusOf(namesOf(attr1datas), namesOf(attr2datas)).map(sku =>
    ({ ...sku, plus: rows.filter(isSku(sku)), initstock: skus.find(isSku(sku))?.initstock ?? {} }))
