import { type GoodsUnit, unitRateOf } from '@/core/bills/BillLine'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'

/** A product, one of its units or one of its variants, with the quantity that the operator chose of it. */
export interface GoodsChoice extends GoodsSearchRow {
  skuKey: string
  inputqty: number
}

interface ListedUnit extends GoodsUnit {
  /** 1 for the unit in which the product is usually traded. */
  usetype?: number
}

interface DealValue { dealid: number, dealname?: string }

/** A product as a search lists it, with a record for each unit and variant. */
export interface ListedGoods extends GoodsChoice {
  unitlist?: ListedUnit[]
  skus?: GoodsChoice[]
}

/** A product in its only unit, or one of its several units: the list shows a price for each. */
export interface GoodsOffer extends GoodsChoice {
  unitname?: string
  skus?: GoodsChoice[]
  /** There are variants: their quantities are chosen in a popup. */
  usePopupSkus?: boolean
  /** Values of the first attribute (colour, say), if the product has two attributes. */
  deal1s?: DealValue[]
}

export interface OfferedGoods extends GoodsOffer {
  unitlist?: ListedUnit[]
  /** One offer for each unit, if the product has several. */
  units?: GoodsOffer[]
}

/** Adds the name and rate of the record's own unit. The product's row may have those of another unit. */
function nameUnit(record: GoodsChoice, goods: ListedGoods) {
  const unit = goods.unitlist?.find(({ uid }) => uid === record.uid)
  record.uname ??= unit?.unitname
  record.unitrate ??= unitRateOf(unit)
}

function addDeals(offer: GoodsOffer, goods: ListedGoods) {
  offer.usePopupSkus = Boolean((goods.usedeal1 || goods.usedeal2) && offer.skus?.length)
  if (!offer.usePopupSkus || !goods.usedeal1 || !goods.usedeal2) return
  // Variants without a colour or size come last.
  const place = (id?: number) => id || Number.MAX_SAFE_INTEGER
  const by = (field: 'deal1id' | 'deal2id', a: GoodsChoice, b: GoodsChoice) => place(a[field]) - place(b[field])
  offer.skus = [...offer.skus!].sort((a, b) => by('deal1id', a, b) || by('deal2id', a, b))
  const names = new Map(offer.skus.map(({ deal1id, deal1name }) => [deal1id ?? 0, deal1name]))
  offer.deal1s = [...names].filter(([dealid, dealname]) => dealid || dealname).map(([dealid, dealname]) => ({ dealid, dealname }))
}

/** Groups a product's variants as the operator chooses them: by unit, then by the first attribute. */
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
