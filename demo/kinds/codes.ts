import type { Company } from '../records/company'
import { findRecord, type AnyKind, type AnyRow } from './kind'

/** Everything among which codes and tree codes are unique. */
export const tableOf = (kind: AnyKind, company: Company) => (kind.table ?? kind.rows)(company)

/** The class that a new record joins: the one named, else the top of its kind. */
export function parentOf(kind: AnyKind, company: Company, parentid: unknown, root = kind.root): AnyRow | undefined {
  const chosen = Number(parentid) ? findRecord(kind, company, parentid) : undefined
  return chosen ?? kind.rows(company).find(row => row.isparent && row.tnode === root)
}

interface Place {
  parentid?: unknown
  root?: string
  isparent?: boolean
}

/** The code after the highest one that begins like the class's own. */
export function nextCode(kind: AnyKind, company: Company, { parentid, root, isparent = false }: Place) {
  const parent = parentOf(kind, company, parentid, root)
  const prefix = parent && !(parent.issys && kind.codePrefix) ? parent.code : kind.codePrefix
  const numbers = kind.rows(company)
    .filter(row => !!row.isparent === isparent && row.code.startsWith(prefix) && /^\d+$/.test(row.code.slice(prefix.length)))
    .map(row => row.code.slice(prefix.length))
  const width = numbers.length ? Math.max(...numbers.map(number => number.length)) : 3
  const taken = new Set(tableOf(kind, company).map(row => row.code))
  for (let next = Math.max(0, ...numbers.map(Number)) + 1; ; next++) {
    const code = prefix + String(next).padStart(width, '0')
    if (!taken.has(code)) return code
  }
}
