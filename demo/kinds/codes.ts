import type { Company } from '../records/company'
import { findRecord, type AnyKind, type AnyRow } from './kind'

/** Codes are counted on in their last digits only: beyond 15 a number isn't exact, and adding 1 might change nothing. */
export const COUNTED_DIGITS = 15

/** All records among which a code or a tree code must be unique. */
export const tableOf = (kind: AnyKind, company: Company) => (kind.table ?? kind.rows)(company)

/** The category of a new record: the one with this id, else the top category of the kind. */
export function parentOf(kind: AnyKind, company: Company, parentid: unknown, root = kind.root): AnyRow | undefined {
  const chosen = Number(parentid) ? findRecord(kind, company, parentid) : undefined
  return chosen ?? kind.rows(company).find(row => row.isparent && row.tnode === root)
}

interface Place {
  parentid?: unknown
  root?: string
  isparent?: boolean
}

/** A free code for a new record: the code of its category, or the kind's prefix, and the next number. */
export function nextCode(kind: AnyKind, company: Company, { parentid, root, isparent = false }: Place) {
  const parent = parentOf(kind, company, parentid, root)
  const prefix = parent && !(parent.issys && kind.codePrefix) ? parent.code : kind.codePrefix
  const numbers = kind.rows(company)
    .filter(row => !!row.isparent === isparent && row.code.startsWith(prefix))
    .map(row => row.code.slice(prefix.length))
    .filter(number => number.length <= COUNTED_DIGITS && /^\d+$/.test(number))
  const width = numbers.length ? Math.max(...numbers.map(number => number.length)) : 3
  const taken = new Set(tableOf(kind, company).map(row => row.code))
  for (let next = Math.max(0, ...numbers.map(Number)) + 1; ; next++) {
    const code = prefix + String(next).padStart(width, '0')
    if (!taken.has(code)) return code
  }
}
