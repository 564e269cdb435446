import { pinyin } from 'pinyin-pro'

/** What every kind of base information has in common; `flag` 1 means deleted, `isparent` 1 a class. */
export type BaseRecord = {
  code: string
  fullname: string
  easycode: string
  memo: string
  flag: number
  isparent: number
  issys: number
  parentid: number
  /** Tree codes: five digits a level, the parent's code in front; "00000" is the top. */
  tnode: string
  pnode: string
}

export const TOP = '00000'

export const isUnder = (tnode: string, node: string) => node === TOP || tnode.startsWith(node)

export function childNode(parent: string, number: number) {
  return (parent === TOP ? '' : parent) + String(number).padStart(5, '0')
}

export const nextId = <Row>(rows: Row[], idOf: (row: Row) => number) => Math.max(0, ...rows.map(idOf)) + 1

/** The code after the last one given out under this parent. */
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

/** The first letters of a name's syllables, by which operators find it quickly. */
export function initials(text: string) {
  return pinyin(text, { pattern: 'first', toneType: 'none', type: 'array', nonZh: 'consecutive' })
    .join('').replace(/[^\w]/g, '').toUpperCase()
}
