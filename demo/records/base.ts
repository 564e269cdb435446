import { pinyin } from 'pinyin-pro'

/** The fields that all base information has. `flag` is 1 for a deleted record, `isparent` is 1 for a category. */
export type BaseRecord = {
  code: string
  fullname: string
  easycode: string
  memo: string
  flag: number
  isparent: number
  issys: number
  parentid: number
  /** The record's place in the tree: "0000100002" is the second record in the category "00001", which is below the top. */
  tnode: string
  /** The `tnode` of the parent; "00000" is the top. */
  pnode: string
}

export const TOP = '00000'

export const isUnder = (tnode: string, node: string) => node === TOP || tnode.startsWith(node)

export function childNode(parent: string, number: number) {
  return (parent === TOP ? '' : parent) + String(number).padStart(5, '0')
}

export const nextId = <Row>(rows: Row[], idOf: (row: Row) => number) => Math.max(0, ...rows.map(idOf)) + 1

/** The tree code for a new record under this parent. */
export function nextNode(rows: BaseRecord[], parent: string) {
  const numbers = rows.filter(row => row.pnode === parent).map(row => Number(row.tnode.slice(-5)))
  return childNode(parent, Math.max(0, ...numbers) + 1)
}

export function baseRecord(fullname: string, code: string, tnode: string, rest: Partial<BaseRecord> = {}): BaseRecord {
  return {
    code, fullname, easycode: initials(fullname), memo: '', flag: 0, isparent: 0, issys: 0,
    parentid: 0, tnode, pnode: tnode.slice(0, -5) || TOP, ...rest,
  }
}

/** The first letters of a name's syllables in pinyin. Operators type them to find a record quickly. */
export function initials(text: string) {
  return pinyin(text, { pattern: 'first', toneType: 'none', type: 'array', nonZh: 'consecutive' })
    .join('').replace(/[^\w]/g, '').toUpperCase()
}
