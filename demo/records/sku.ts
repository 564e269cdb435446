/** Goods in one of their variants; without attribute ids all variants together. */
export interface Sku {
  gid: number
  deal1id?: number
  deal2id?: number
}

/** Goods without attributes are their own only variant. */
export const skuId = ({ gid, deal1id = 0, deal2id = 0 }: Sku) =>
  deal1id || deal2id ? gid * 1_000_000 + deal1id * 1000 + deal2id : gid
