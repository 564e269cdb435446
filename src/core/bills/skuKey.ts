type Id = number | string | null | undefined

/** What tells chosen products apart: product, store, unit and attribute values. */
export interface SkuIds {
  gid?: Id
  sid?: Id
  uid?: Id
  deal1id?: Id
  deal2id?: Id
  deal3id?: Id
}

/** The key by which chosen and scanned products are told apart. */
export function getSkuKey({ gid, sid, uid, deal1id, deal2id, deal3id }: SkuIds): string {
  return [gid, sid, uid, deal1id || 0, deal2id || 0, deal3id || 0].join('_')
}
