import type { Fields } from '../fields'
import type { Call } from '../method'
import type { BaseRecord } from '../records/base'
import type { Company } from '../records/company'

/** One kind of base information: where its records lie, who may see them and how they travel. */
export interface Kind<Row extends BaseRecord> {
  title: string
  /** The field that holds a record's id. */
  key: string & keyof Row
  /** Guards the kind's own pages. */
  power: number
  /** Work that has to choose among the records, by power code. */
  chosenfor: number[]
  /** The tree code under which the kind's records lie. */
  root: string
  codePrefix: string
  rows(company: Company): Row[]
  /** All records among which those of the kind lie, if there are others too. */
  table?(company: Company): Row[]
  blank(company: Company): Row
  /** Fields that the service keeps to itself or sets on its own. */
  own?: (keyof Row)[]
  /** The record may go without a name. */
  unnamed?: boolean
  /** Whether the record answers those conditions of a list that only this kind knows. */
  fits?(row: Row, condition: Fields): boolean
  /** What a search looks at besides name, code and initials. */
  words?(row: Row): unknown[]
  /** The records as the client reads them, with what follows from other records. */
  view(rows: Row[], call: Call): Fields[]
  /** What an editor loads, where it is more than the record in `detail`. */
  detail?(row: Row, call: Call): Fields
  /** Takes over what is more than plain fields, or refuses the record before anything changed. */
  accept?(row: Row, data: Fields, call: Call): void
  /** Why the record can't be deleted, if it can't. */
  kept?(row: Row, company: Company): string | false
}

// Tables hold kinds of different records; each is consistent in itself.
export type AnyKind = Kind<BaseRecord & Record<string, never>>
export const kind = <Row extends BaseRecord>(definition: Kind<Row>) => definition as unknown as AnyKind

export type AnyRow = ReturnType<AnyKind['rows']>[number]

export const idOf = (kind: AnyKind, row: AnyRow) => row[kind.key] as unknown as number

export const findRecord = (kind: AnyKind, company: Company, id: unknown) =>
  kind.rows(company).find(row => String(idOf(kind, row)) === String(id))

/** A copy of the record without the fields that stay here. */
export const without = <Row extends BaseRecord>(row: Row, ...names: (keyof Row)[]): Fields =>
  Object.fromEntries(Object.entries(row).filter(([name]) => !names.includes(name as keyof Row)))
