import { escapeRegExp } from '@/core/formatter'

/** A record of base information, as the server lists it. */
export interface SearchEntry {
  id?: number | string
  fullname?: string
  /** 1: deleted. */
  flag?: number
  /** The record's place in the tree of its kind, five digits a level. */
  tnode?: string | null
  [field: string]: unknown
}

export interface Candidate {
  entry: SearchEntry
  lowerName: string
}

/** Sorts the records by name and lowers the case of the names: for thousands of them, that would take too long at every key. */
export function toCandidates(entries: SearchEntry[]): Candidate[] {
  return entries
    .map(entry => ({ entry, lowerName: (entry.fullname ?? '').toLowerCase() }))
    .sort((a, b) => a.lowerName < b.lowerName ? -1 : Number(a.lowerName > b.lowerName))
}

/** Whether a record is offered: it isn't deleted, and stands below the node `pnode`. */
export function isUsable({ flag, tnode }: SearchEntry, pnode = ''): boolean {
  return !flag && (tnode ?? '').startsWith(pnode)
}

/** The first blank in a keyword matches any text. */
function patternOf(keyword: string): RegExp {
  return new RegExp(escapeRegExp(keyword).replace(/\s+/, '.+'), 'i')
}

function finderOf(keyword: string): (lowerName: string) => number {
  const lower = keyword.toLowerCase()
  if (!/\s/.test(keyword)) return lowerName => lowerName.indexOf(lower)
  const pattern = patternOf(keyword)
  return lowerName => lowerName.search(pattern)
}

/** The records whose names hold the keyword: first those of exactly this name, then by how early in the name it stands, then by name. */
export function rankMatches(candidates: Candidate[], keyword: string): SearchEntry[] {
  if (!keyword) return []
  const same: SearchEntry[] = []
  const byPlace: SearchEntry[][] = []
  const find = finderOf(keyword)
  for (const { entry, lowerName } of candidates) {
    const place = find(lowerName)
    if (lowerName === keyword) same.push(entry)
    else if (place >= 0) (byPlace[place] ??= []).push(entry)
  }
  return [...same, ...byPlace.flat()]
}

/** Splits a name into the text before the match, the match and the text after it. */
export function splitMatch(name: string, keyword: string): [string, string, string] {
  const match = patternOf(keyword).exec(name)
  if (!match) return [name, '', '']
  const end = match.index + match[0].length
  return [name.slice(0, match.index), match[0], name.slice(end)]
}
