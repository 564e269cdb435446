import { type GoodsUnit, unitRateOf } from '@/core/bills/BillLine'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'

/** What an operator can choose a quantity of: goods, one of their units, or one of their variants. */
export interface GoodsChoice extends GoodsSearchRow {
  skuKey: string
  inputqty: number
}

interface ListedUnit extends GoodsUnit {
  /** The unit in which the goods is usually traded. */
  usetype?: number
}

interface DealValue { dealid: number, dealname?: string }

/** Goods as a search lists them, with a record for each unit and attribute combination. */
export interface ListedGoods extends GoodsChoice {
  unitlist?: ListedUnit[]
  skus?: GoodsChoice[]
}

/** What shows with a price: goods in their only unit, or one unit of several. */
export interface GoodsOffer extends GoodsChoice {
  unitname?: string
  skus?: GoodsChoice[]
  /** Its quantities are chosen variant by variant. */
  usePopupSkus?: boolean
  /** Values of the first attribute, where the goods has two. */
  deal1s?: DealValue[]
}

export interface OfferedGoods extends GoodsOffer {
  unitlist?: ListedUnit[]
  /** Where there are several. */
  units?: GoodsOffer[]
}

/** Name and rate go with a record's own unit: the goods row has those of another one. */
function nameUnit(record: GoodsChoice, goods: ListedGoods) {
  const unit = goods.unitlist?.find(({ uid }) => uid === record.uid)
  record.uname ??= unit?.unitname
  record.unitrate ??= unitRateOf(unit)
}

function addDeals(offer: GoodsOffer, goods: ListedGoods) {
  offer.usePopupSkus = Boolean((goods.usedeal1 || goods.usedeal2) && offer.skus?.length)
  if (!offer.usePopupSkus || !goods.usedeal1 || !goods.usedeal2) return
  // Stock without a colour or size comes last.
  const place = (id?: number) => id || Number.MAX_SAFE_INTEGER
  const by = (field: 'deal1id' | 'deal2id', a: GoodsChoice, b: GoodsChoice) => place(a[field]) - place(b[field])
  offer.skus = [...offer.skus!].sort((a, b) => by('deal1id', a, b) || by('deal2id', a, b))
  const names = new Map(offer.skus.map(({ deal1id, deal1name }) => [deal1id ?? 0, deal1name]))
  offer.deal1s = [...names].filter(([dealid, dealname]) => dealid || dealname).map(([dealid, dealname]) => ({ dealid, dealname }))
}

/** Groups the variants of listed goods as the operator chooses among them: by unit, then by attribute. */
export function offerGoods(goods: ListedGoods): OfferedGoods {
  const offered: OfferedGoods = goods
  const skus = goods.skus ??= []
  skus.forEach(sku => nameUnit(sku, goods))
  const several = (goods.unitlist?.length ?? 0) > 1
  if (!several) {
    addDeals(offered, goods)
  }
  else if (skus.length && !goods.usedeal1 && !goods.usedeal2) {
    offered.units = skus
  }
  else {
    offered.units = [...goods.unitlist!].sort((a, b) => a.uid - b.uid).map((unit) => {
      const own = skus.filter(({ uid }) => uid === unit.uid)
      const ids = { gid: goods.gid, sid: goods.sid, sfullname: goods.sfullname, skuKey: '', inputqty: 0 }
      const offer: GoodsOffer = { ...ids, ...unit, ...own[0], skus: own }
      nameUnit(offer, goods)
      addDeals(offer, goods)
      return offer
    })
  }
  return offered
}
