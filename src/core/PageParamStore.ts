/**
 * Parameter records on their way from an opener to the page it opens. They travel by reference:
 * an editor changes its opener's own record, and the address carries only a number.
 */
let counter = 0
const entries = new Map<number, object>()

export const PageParamStore = {
  setPageParam(record: object): number {
    entries.set(++counter, record)
    return counter
  },

  /** Gives a record out once. */
  getPageParam(id: number | string): object | undefined {
    const key = Number(id)
    const record = entries.get(key)
    entries.delete(key)
    return record
  },
}
