import { escapeRegExp } from '@/core/formatter'

/** A record of base information, as the server lists it. */
export interface SearchEntry {
  id?: number | string
  fullname?: string
  /** 0 while the record is in use. */
  flag?: number | string
  /** Place in the tree of its kind. */
  tnode?: string | null
  [field: string]: unknown
}

export interface Candidate {
  entry: SearchEntry
  lowerName: string
}

/** What goes into lower case once need not do so with every key. */
export function toCandidate(entry: SearchEntry): Candidate {
  return { entry, lowerName: (entry.fullname ?? '').toLowerCase() }
}

export function isUsable({ flag, tnode }: SearchEntry, pnode = ''): boolean {
  return Number(flag) === 0 && (tnode ?? '').startsWith(pnode)
}

/** The first blank in a keyword stands for anything. */
function patternOf(keyword: string): RegExp {
  return new RegExp(escapeRegExp(keyword).replace(/\s+/, '.+'), 'i')
}

/** The same name first, then names by how early the keyword stands in them, then by name. */
export function rankMatches(candidates: Candidate[], keyword: string): SearchEntry[] {
  if (!keyword) return []
  const pattern = patternOf(keyword)
  return candidates
    .map(({ entry, lowerName }) => ({ entry, lowerName, same: lowerName === keyword, at: lowerName.search(pattern) }))
    .filter(match => match.same || match.at >= 0)
    .sort((a, b) => Number(b.same) - Number(a.same) || a.at - b.at || compareCodes(a.lowerName, b.lowerName))
    .map(match => match.entry)
}

function compareCodes(a: string, b: string): number {
  return a < b ? -1 : Number(a > b)
}

/** A name as the text before the match, the match and the text after it. */
export function splitMatch(name: string, keyword: string): [string, string, string] {
  const match = patternOf(keyword).exec(name)
  if (!match) return [name, '', '']
  const end = match.index + match[0].length
  return [name.slice(0, match.index), match[0], name.slice(end)]
}
