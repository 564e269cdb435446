import { baseRecord, type BaseRecord } from './base'
import type { Store } from './stores'

/** One unit of a goods; the first is the base unit, in which stock is counted. */
export type GoodsUnit = {
  uid: number
  ufullname: string
  unittype: number
  /** 1 on the unit in which the goods is usually traded. */
  usetype: number
  unitrate: number
  barcode: string
  prebuyprice: number
  presaleprice: number
  retailprice: number
  weight: number
  volume: number
  ufixedname: string
}

export type OpeningStock = {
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
  units: GoodsUnit[]
  imgs: { url: string, ismainpic: number }[]
  deal1s: { fullname: string }[]
  deal2s: { fullname: string }[]
  initstock: OpeningStock[]
}

export type Brand = BaseRecord & { brandid: number }

export type Unit = BaseRecord & { uid: number, unitname: string, isdefault: number }

export function goods(gid: number, fullname: string, code: string, tnode: string, rest: Partial<Goods> = {}): Goods {
  return {
    ...baseRecord(fullname, code, tnode), gid, brandid: 0, barcode: '', spec: '', pattern: '', origin: '',
    isputon: 1, orderflag: 0, tag: 0, initqty: 0, usemultiunit: 0,
    units: [], imgs: [], deal1s: [], deal2s: [], initstock: [], ...rest,
  }
}

export function openingStock({ sid, fullname }: Store, qty: number): OpeningStock {
  return {
    sid, sfullname: fullname, initqty: qty, qty, initmoney: null, deal1name: '', deal2name: '',
    unionkey: `${sid}\u0001\u0001`,
  }
}

export const usualUnit = (goods: Goods) => goods.units.find((unit) => unit.usetype) ?? goods.units[0]
