/*
 * Describes how traded lines are ranked by product, brand or dealer. A ranking builds the subject
 * from the company of its call, groups the lines by `keyOf`, and hands the same keys to `words`
 * for the keyword search and to `fields` for the columns.
 */
import type { Traded } from '../books/turnover'
import type { Fields } from '../fields'
import type { Company } from '../records/company'

/** What a ranking has a row for: each product, brand or dealer. */
export interface Subject {
  keyOf(traded: Traded): number
  fields(key: number): Fields
  /** The texts by which a row is found. */
  words(key: number): unknown[]
}

/**
 * A product that is not found still gives a row, with empty texts.
 */
export const rankedGoods = ({ goods }: Company, gid: number) => {
  const row = goods.find(row => row.gid === gid)
  return { gid, gnode: row?.tnode ?? '', gfullname: row?.fullname ?? '', ufullname: row?.units[0]?.ufullname ?? '' }
}

/**
 * A missing id counts as 0, and an id without a brand gets the name for "no brand".
 */
const brandName = ({ brands }: Company, id = 0) => brands.find(({ brandid }) => brandid === id)?.fullname ?? '无品牌'

export const subjects = {
  goods: (company: Company): Subject => ({
    keyOf: ({ line }) => line.gid,
    fields: gid => rankedGoods(company, gid),
    words: gid => company.goods.filter(row => row.gid === gid).flatMap(({ fullname, code, brandid }) => [fullname, code, brandName(company, brandid)]),
  }),
  brand(company: Company): Subject {
    // Built once per ranking, since `keyOf` runs for each line.
    const brandOf = new Map(company.goods.map(({ gid, brandid }) => [gid, brandid]))
    return {
      keyOf: ({ line }) => brandOf.get(line.gid) ?? 0,
      fields: brandid => ({ brandid, brandfullname: brandName(company, brandid) }),
      words: brandid => [brandName(company, brandid)],
    }
  },
  dealer({ dealers }: Company): Subject {
    const dealer = (did: number) => dealers.find(row => row.did === did)
    return {
      keyOf: ({ bill }) => bill.header.did,
      fields: did => ({ did, dnode: dealer(did)?.tnode ?? '', dfullname: dealer(did)?.fullname ?? '' }),
      // The empty list is needed because spreading the undefined contacts of an unknown dealer
      // would throw.
      words: did => [dealer(did)?.fullname, ...dealer(did)?.contacts.flatMap(({ name, mobile, tel }) => [name, mobile, tel]) ?? []],
    }
  },
}
