/** A variant of a product; without attribute ids, all its variants together. */
export interface Sku {
  gid: number
  deal1id?: number
  deal2id?: number
}

/** The id of a variant. A product without attributes has one variant, with the product's own id. */
export const skuId = ({ gid, deal1id = 0, deal2id = 0 }: Sku) =>
  deal1id || deal2id ? gid * 1_000_000 + deal1id * 1000 + deal2id : gid
