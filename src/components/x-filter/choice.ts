/** What a section is bound to: the codes of its chosen chips, joined with ",". */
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
 * What a tap makes of the choice: codes in the order of the list, whatever the order of the taps.
 * "全部" never stands beside another choice, and comes back when the last one goes; a list without
 * it may end with nothing chosen.
 */
export function choose(list: readonly string[], value: FilterValue | undefined, tapped: string): string[] {
  if (tapped === ALL) return [ALL]
  const before = codesOf(value)
  const chosen = list.filter(code => code !== ALL && before.includes(code) !== (code === tapped))
  return chosen.length === 0 && list.includes(ALL) ? [ALL] : chosen
}
