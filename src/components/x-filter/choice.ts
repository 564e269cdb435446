/** The value of a filter section: the codes of the chosen chips, joined with ",". */
export type FilterValue = string | number | null

export interface Chip {
  id: number | string
  text: string
}

/** The code of "全部". */
const ALL = '-1'

export function codesOf(value: FilterValue | undefined): string[] {
  return String(value ?? '').split(',')
}

/**
 * The codes that are chosen after a tap on `tapped`, in the order of the list. "全部" is never chosen together
 * with others. When the last other one is taken off, "全部" is chosen again; in a list without it nothing is.
 */
export function choose(list: readonly string[], value: FilterValue | undefined, tapped: string): string[] {
  if (tapped === ALL) return [ALL]
  const before = codesOf(value)
  const chosen = list.filter(code => code !== ALL && before.includes(code) !== (code === tapped))
  return chosen.length === 0 && list.includes(ALL) ? [ALL] : chosen
}
