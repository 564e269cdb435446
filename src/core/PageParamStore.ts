import type { PageQuery } from '@/platform/pages'

/**
 * Keeps the parameter records that a page hands to the page it opens, until that one takes them. The address carries
 * only a number. Both pages share the same record: an editor changes the one of its opener.
 */
let counter = 0
const entries = new Map<number, object>()

export const PageParamStore = {
  setPageParam(record: object): number {
    entries.set(++counter, record)
    return counter
  },

  /** Gives a record and forgets it. */
  getPageParam(id: number | string): object | undefined {
    const key = Number(id)
    const record = entries.get(key)
    entries.delete(key)
    return record
  },
}

/** The opener's record, or the address's values as plain text. */
export function paramsToJson(query?: PageQuery): object | undefined {
  if (!query) return {}
  if (query.__param_id__) return PageParamStore.getPageParam(query.__param_id__)
  return Object.fromEntries(Object.entries(query).map(([key, value]) => [key, decoded(value)]))
}

function decoded(value: string): string {
  try {
    return decodeURIComponent(value)
  }
  catch {
    return value
  }
}
