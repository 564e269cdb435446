/*
 * Adds, changes and moves records of any kind. `addRecord` and `changeRecord` both go through
 * `write`, which checks name and code, works out the plain values, lets the kind's `accept` refuse
 * or take over the rest, and assigns last. The place in the tree is settled after `write`: a new
 * record gets its tree code and id there, an existing one goes through `move`.
 */
import { timeText } from '../dates'
import { fields, text, type Fields } from '../fields'
import { figure } from '../figure'
import type { Call } from '../method'
import { initials, isUnder, nextId, nextNode } from '../records/base'
import { Refusal } from '../refusal'
import { nextCode, parentOf, tableOf } from './codes'
import { findRecord, idOf, type AnyKind, type AnyRow } from './kind'

/** The plain fields of a sent record. Editors that send several parts have them one level deeper. */
const plainFields = (data: Fields) => ({ ...data, ...fields(data.goodsinfo), ...fields(data.info) })

export function existing(kind: AnyKind, { company }: Call, data: Fields) {
  const row = findRecord(kind, company, data[kind.key])
  if (!row) throw new Refusal(`${kind.title}不存在或已被删除`)
  return row
}

/** Takes over the sent data. If any of it is refused, nothing changes. */
function write(kind: AnyKind, call: Call, row: AnyRow, data: Fields) {
  const plain = plainFields(data)
  const code = text(plain.code).trim()
  if (!text(plain.fullname).trim() && !kind.unnamed) throw new Refusal(`${kind.title}名称不能为空`)
  if (code && tableOf(kind, call.company).some(other => other !== row && other.code === code)) throw new Refusal(`编号“${code}”已存在`)
  // Worked out first but assigned last: `accept` still sees the old values in `row`, and if it
  // throws, none of these have been stored.
  const changed = changes(kind, call, row, plain)
  kind.accept?.(row, data, call)
  Object.assign(row, changed)
}

/** The new values of the fields that an editor may change, each in the type that the field has. */
function changes(kind: AnyKind, { company }: Call, row: AnyRow, data: Fields) {
  // A blank record tells which fields the kind has and of which type, so unknown fields from an
  // editor are dropped.
  const known = kind.blank(company) as Fields
  const fixed = [kind.key, 'tnode', 'pnode', 'isparent', 'issys', 'flag', 'parentid', ...kind.notCopied ?? []] as string[]
  const changed: Fields = {}
  for (const [name, value] of Object.entries(data)) {
    if (fixed.includes(name) || !(name in known)) continue
    // Fields of other types, such as lists and objects, are passed over; `accept` has to take
    // them.
    if (typeof known[name] === 'string') changed[name] = text(value)
    else if (typeof known[name] === 'number') changed[name] = figure(value, (row as Fields)[name] as number)
  }
  return changed
}

export function addRecord(kind: AnyKind, call: Call, data: Fields, isparent = false) {
  const { company } = call
  const table = tableOf(kind, company)
  const { parentid } = plainFields(data)
  const parent = parentOf(kind, company, parentid)
  // Without a code from the blank record, `nextCode` below steps in whenever the editor sends
  // none.
  const row = Object.assign(kind.blank(company), { code: '' })
  row.isparent = isparent ? 1 : 0
  write(kind, call, row, data)
  row.code ||= nextCode(kind, company, { parentid, isparent })
  row.easycode ||= initials(row.fullname)
  row.pnode = parent?.tnode ?? kind.root
  row.tnode = nextNode(table, row.pnode)
  Object.assign(row, { [kind.key]: nextId(table, other => idOf(kind, other)), parentid: parent ? idOf(kind, parent) : 0 })
  if ('createtime' in row) Object.assign(row, { createtime: timeText(call.state.now()) })
  // Added last, so a refusal above leaves no half-made record, and `nextNode` and `nextId` haven't
  // counted the new row.
  table.push(row)
  return row
}

export function changeRecord(kind: AnyKind, call: Call, data: Fields) {
  const plain = plainFields(data)
  const row = existing(kind, call, plain)
  write(kind, call, row, data)
  // An editor that doesn't send `parentid` leaves the record where it is.
  if ('parentid' in plain) {
    const parent = parentOf(kind, call.company, plain.parentid)
    move(kind, call, row, parent)
    row.parentid = (parent ? idOf(kind, parent) : 0) as never
  }
  return row
}

/** Moves a record to another category, with everything below it. */
function move(kind: AnyKind, { company }: Call, row: AnyRow, parent: AnyRow | undefined) {
  const rows = kind.rows(company)
  const pnode = parent?.tnode ?? kind.root
  if (row.pnode === pnode || isUnder(pnode, row.tnode)) return
  const [from, to] = [row.tnode, nextNode(rows, pnode)]
  // The old code is kept in `from` because `row.tnode` changes during the loop. From "0102" to
  // "0305", a child "010207" becomes "030507" and its `pnode` "0102" becomes "0305".
  for (const other of rows.filter(other => isUnder(other.tnode, from))) {
    other.tnode = to + other.tnode.slice(from.length)
    if (other !== row) other.pnode = to + other.pnode.slice(from.length)
  }
  // The record's own `pnode` lies above `from`, so the loop leaves it out and it is set here.
  row.pnode = pnode
}

/** Refuses the call if the record can't be deleted. */
export function checkUnused(kind: AnyKind, { company }: Call, row: AnyRow) {
  const reason = kind.undeletable?.(row, company)
  if (reason) throw new Refusal(reason)
}
