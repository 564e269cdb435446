import type { Fields } from '../fields'
import type { Call } from '../method'
import type { BaseRecord } from '../records/base'
import type { Company } from '../records/company'

/** A kind of base information: where its records are stored, who may see them and how they are sent. */
export interface Kind<Row extends BaseRecord> {
  title: string
  /** The field that holds a record's id. */
  key: string & keyof Row
  /** The code of the power that an operator needs to see or change the records. */
  power: number
  /** Powers for work in which the operator has to choose among the records. With one of them, the records can be listed, too. */
  chosenfor: number[]
  /** The tree code of the kind's top category. */
  root: string
  codePrefix: string
  rows(company: Company): Row[]
  /** The list in which the records are stored, if it holds other kinds as well. */
  table?(company: Company): Row[]
  blank(company: Company): Row
  /** Fields that aren't copied from what an editor sends: `accept` sets them, or the service by itself. */
  notCopied?: (keyof Row)[]
  /** Records of this kind don't need a name. */
  unnamed?: boolean
  /** Whether a record meets the conditions of a list that only this kind knows. */
  fits?(row: Row, condition: Fields): boolean
  /** The texts in which a search looks, besides name, code and initials. */
  searchTexts?(row: Row): unknown[]
  /** The records as clients get them, with fields that come from other records. */
  view(rows: Row[], call: Call): Fields[]
  /** The answer to an editor that loads a record, if it differs from `{ detail: record }`. */
  detail?(row: Row, call: Call): Fields
  /** Takes over what an editor has sent besides plain fields. If something has to be refused, it throws before any change. */
  accept?(row: Row, data: Fields, call: Call): void
  /** The reason why a record can't be deleted, if there is one. */
  undeletable?(row: Row, company: Company): string | false
}

// Code that works for all kinds can't know the type of their records. `kind` has checked that each definition fits its own.
export type AnyKind = Kind<BaseRecord & Record<string, never>>
export const kind = <Row extends BaseRecord>(definition: Kind<Row>) => definition as unknown as AnyKind

export type AnyRow = ReturnType<AnyKind['rows']>[number]

export const idOf = (kind: AnyKind, row: AnyRow) => row[kind.key] as unknown as number

export const findRecord = (kind: AnyKind, company: Company, id: unknown) =>
  kind.rows(company).find(row => String(idOf(kind, row)) === String(id))

/** A copy of the record without these fields, for an answer. */
export const without = <Row extends BaseRecord>(row: Row, ...names: (keyof Row)[]): Fields =>
  Object.fromEntries(Object.entries(row).filter(([name]) => !names.includes(name as keyof Row)))
