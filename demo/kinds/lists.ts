import { matches } from '../conditions'
import { text, type Fields } from '../fields'
import { listQuery, pageOf, type ListQuery } from '../listing'
import type { Call } from '../method'
import { isUnder, TOP, type BaseRecord } from '../records/base'
import type { Company } from '../records/company'
import { Refusal } from '../refusal'
import { findRecord, idOf, type AnyKind, type AnyRow } from './kind'

/** Whether a list asks for records like this: "2" for those in use, "1" for deleted ones, "-1" or `showstop: true` for both. */
function hasStatus({ flag }: BaseRecord, { showstopstatus, showstop }: Fields) {
  const status = typeof showstop === 'string' ? showstop : showstopstatus ?? (showstop ? '-1' : '2')
  return String(status) === '-1' || flag === (String(status) === '1' ? 1 : 0)
}

/** The tree codes of the categories that a list shows: the category that was opened, else the chosen ones, else the top category. */
function categoriesOf(kind: AnyKind, company: Company, { condition, paging }: ListQuery) {
  const opened = findRecord(kind, company, paging.parid)
  const chosen = [condition.underpnode, condition.pnode, condition.root].map(text).find(node => node && node !== TOP)
  return opened ? [opened.tnode] : chosen?.split(',') ?? [kind.root]
}

/** The records that meet a list's conditions. With `showtree` they are one level of the tree, otherwise all levels without categories. */
export function wantedRecords(kind: AnyKind, company: Company, query: ListQuery): AnyRow[] {
  const { condition } = query
  const search = text(condition.searchkey || condition.keywords).trim()
  const categories = categoriesOf(kind, company, query)
  // A search looks through all levels.
  const oneLevel = condition.showtree === true && !search
  return kind.rows(company).filter(row =>
    isUnder(row.tnode, kind.root)
    && (oneLevel ? categories.includes(row.pnode) : !row.isparent && categories.some(node => isUnder(row.tnode, node)))
    && hasStatus(row, condition) && (kind.fits?.(row, condition) ?? true)
    && matches(search, [row.fullname, row.code, row.easycode, ...kind.searchTexts?.(row) ?? []]))
}

export function listOf(kind: AnyKind, call: Call) {
  const query = listQuery(call.data)
  const rows = wantedRecords(kind, call.company, query)
  // The list may be sorted by a field that `view` adds. Only then do the rows of other pages need it, too.
  if (text(query.paging.orders)) return pageOf(kind.view(rows, call), query)
  const { datasource, rowcount } = pageOf(rows, query)
  return { datasource: kind.view(datasource, call), rowcount }
}

interface ClassNode {
  id: number
  nodeid: number
  parentid: number
  fullname: string
  tnode: string
  level: number
  children: ClassNode[]
}

/** The categories of a kind as one tree under its top node. */
export function classTree(kind: AnyKind, company: Company, root = kind.root): ClassNode {
  const folders = kind.rows(company).filter(row => row.isparent && !row.flag)
  const node = (row: AnyRow, level: number): ClassNode => ({
    id: idOf(kind, row), nodeid: idOf(kind, row), parentid: row.parentid, fullname: row.fullname, tnode: row.tnode, level,
    children: folders.filter(child => child.pnode === row.tnode).map(child => node(child, level + 1)),
  })
  const top = folders.find(row => row.tnode === root)
  if (!top) throw new Refusal(`${kind.title}没有分类`)
  return node(top, 0)
}
