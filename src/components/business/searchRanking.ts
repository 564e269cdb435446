import { escapeRegExp } from '@/core/formatter'

/** A record of base information, as the server lists it. */
export interface SearchEntry {
  id?: number | string
  fullname?: string
  /** 1: deleted. */
  flag?: number
  /** Place in the tree of its kind. */
  tnode?: string | null
  [field: string]: unknown
}

export interface Candidate {
  entry: SearchEntry
  lowerName: string
}

/** What can be done once for a list of thousands need not be done with every key: they are in the order of their names. */
export function toCandidates(entries: SearchEntry[]): Candidate[] {
  return entries
    .map(entry => ({ entry, lowerName: (entry.fullname ?? '').toLowerCase() }))
    .sort((a, b) => a.lowerName < b.lowerName ? -1 : Number(a.lowerName > b.lowerName))
}

export function isUsable({ flag, tnode }: SearchEntry, pnode = ''): boolean {
  return !flag && (tnode ?? '').startsWith(pnode)
}

/** The first blank in a keyword stands for anything. */
function patternOf(keyword: string): RegExp {
  return new RegExp(escapeRegExp(keyword).replace(/\s+/, '.+'), 'i')
}

function finderOf(keyword: string): (lowerName: string) => number {
  const lower = keyword.toLowerCase()
  if (!/\s/.test(keyword)) return lowerName => lowerName.indexOf(lower)
  const pattern = patternOf(keyword)
  return lowerName => lowerName.search(pattern)
}

/** The same name first, then names by how early the keyword stands in them, then by name. */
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

/** A name as the text before the match, the match and the text after it. */
export function splitMatch(name: string, keyword: string): [string, string, string] {
  const match = patternOf(keyword).exec(name)
  if (!match) return [name, '', '']
  const end = match.index + match[0].length
  return [name.slice(0, match.index), match[0], name.slice(end)]
}
