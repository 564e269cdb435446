import { timeText } from '../dates'
import { listQuery, pageOf, select } from '../listing'
import { isKind, kinds } from '../kinds'
import { viewDealers } from '../kinds/dealers'
import type { AnyKind } from '../kinds/kind'
import { fields, needEnable, needView, text, type Call, type Fields, type Methods } from '../method'
import { initials, isUnder, nextNode, type BaseRecord } from '../records/base'
import { Refusal } from '../refusal'

type Row = ReturnType<AnyKind['rows']>[number]

function kindOf(bastype: unknown): AnyKind {
  const name = text(bastype)
  if (!isKind(name)) throw new Refusal(`未知资料类型 ${name}`)
  return kinds[name]
}

const idOf = (kind: AnyKind) => (row: Row) => row[kind.key] as unknown as number

const tableOf = (kind: AnyKind, { company }: Call) => (kind.table ?? kind.rows)(company)

const find = (kind: AnyKind, { company }: Call, id: unknown) =>
  kind.rows(company).find((row) => String(idOf(kind)(row)) === String(id))

function existing(kind: AnyKind, call: Call, record: Fields) {
  const row = find(kind, call, record[kind.key])
  if (!row) throw new Refusal(`${kind.title}不存在或已被删除`)
  return row
}

const view = (kind: AnyKind, call: Call, row: Row) => kind.view([row], call)[0]!

export function listOf(kind: AnyKind, call: Call) {
  const query = listQuery(call.data)
  const all = kind.rows(call.company)
  const rows = select(all.filter((row) => kind.fits?.(row, query.condition) ?? true), kind.root, query, idOf(kind), (row) =>
    [row.fullname, row.code, row.easycode, ...kind.words?.(row) ?? []])
  // Only an order may need what the view adds to the rows that are not shown.
  if (text(query.paging.orders)) return pageOf(kind.view(rows, call), query)
  const { datasource, rowcount } = pageOf(rows, query)
  return { datasource: kind.view(datasource, call), rowcount }
}

/** The class that a new record joins: the one named, else the top of its kind. */
function parentOf(kind: AnyKind, call: Call, parentid: unknown, root = kind.root): BaseRecord | undefined {
  const chosen = Number(parentid) ? find(kind, call, parentid) : undefined
  return chosen ?? kind.rows(call.company).find((row) => row.isparent && row.tnode === root)
}

/** The code after the highest one that begins like the class's own. */
function nextCode(kind: AnyKind, call: Call, { parentid, root, isparent = false }: { parentid?: unknown, root?: string, isparent?: boolean }) {
  const parent = parentOf(kind, call, parentid, root)
  const prefix = parent && !(parent.issys && kind.codePrefix) ? parent.code : kind.codePrefix
  const numbers = kind.rows(call.company)
    .filter((row) => !!row.isparent === isparent && row.code.startsWith(prefix) && /^\d+$/.test(row.code.slice(prefix.length)))
    .map((row) => row.code.slice(prefix.length))
  const width = numbers.length ? Math.max(...numbers.map((number) => number.length)) : 3
  for (let next = Math.max(0, ...numbers.map(Number)) + 1; ; next++) {
    const code = prefix + String(next).padStart(width, '0')
    if (!tableOf(kind, call).some((row) => row.code === code)) return code
  }
}

/** Names and codes are the same for every kind; what has parts carries them one level deeper. */
const plainFields = (data: Fields) => ({ ...data, ...fields(data.goodsinfo), ...fields(data.info) })

/** Writes the fields that an editor may change, each in its own type. */
function assign(kind: AnyKind, call: Call, row: Row, data: Fields) {
  const known = kind.blank(call.company) as Fields
  const fixed = [kind.key, 'tnode', 'pnode', 'isparent', 'issys', 'flag', 'parentid', ...kind.own ?? []] as string[]
  const record = row as Fields
  for (const [name, value] of Object.entries(data)) {
    if (fixed.includes(name) || !(name in known)) continue
    if (typeof known[name] === 'string') record[name] = text(value)
    else if (typeof known[name] === 'number' && Number.isFinite(Number(value))) record[name] = Number(value)
  }
}

function check(kind: AnyKind, call: Call, row: Row | undefined, data: Fields) {
  const fullname = text(data.fullname).trim()
  const code = text(data.code).trim()
  if (!fullname && !kind.unnamed) throw new Refusal(`${kind.title}名称不能为空`)
  if (code && tableOf(kind, call).some((other) => other !== row && other.code === code)) {
    throw new Refusal(`编号“${code}”已存在`)
  }
}

/** A record that changes its class takes everything below it along. */
function move(kind: AnyKind, call: Call, row: Row, parent: BaseRecord | undefined) {
  const rows = kind.rows(call.company)
  const pnode = parent?.tnode ?? kind.root
  if (row.pnode === pnode || (row.tnode && isUnder(pnode, row.tnode))) return
  const [from, to] = [row.tnode, nextNode(rows, pnode)]
  const branch = rows.filter((other) => isUnder(other.tnode, from))
  for (const other of branch) {
    other.tnode = to + other.tnode.slice(from.length)
    if (other !== row) other.pnode = to + other.pnode.slice(from.length)
  }
  row.pnode = pnode
}

function add(kind: AnyKind, call: Call, data: Fields, isparent: boolean) {
  const table = tableOf(kind, call)
  const plain = plainFields(data)
  check(kind, call, undefined, plain)
  const parent = parentOf(kind, call, plain.parentid)
  const row = kind.blank(call.company)
  row.isparent = isparent ? 1 : 0
  kind.accept?.(row, data, call)
  assign(kind, call, row, plain)
  row.code ||= nextCode(kind, call, { parentid: plain.parentid, isparent })
  row.easycode ||= initials(row.fullname)
  row.pnode = parent?.tnode ?? kind.root
  row.tnode = nextNode(table, row.pnode)
  Object.assign(row, {
    [kind.key]: Math.max(0, ...table.map(idOf(kind))) + 1,
    parentid: parent ? idOf(kind)(parent as Row) : 0,
  })
  if ('createtime' in row) Object.assign(row, { createtime: timeText(call.state.now()) })
  table.push(row)
  return row
}

export const baseinfoMethods: Methods = {
  'qx.erp.bll.bas.baseinfomanager.getlist'(call) {
    const kind = kindOf(fields(call.data.conditionparam).bastype ?? call.data.bastype)
    needView(call, kind.power)
    return listOf(kind, call)
  },

  'qx.erp.bll.bas.baseinfomanager.getone'(call) {
    const kind = kindOf(call.data.bastype)
    needView(call, kind.power)
    const row = existing(kind, call, fields(call.data.data))
    return kind.detail?.(row, call) ?? { detail: view(kind, call, row) }
  },

  /** A blank record with the next free code: some editors take it whole, others its code alone. */
  'qx.erp.bll.bas.baseinfomanager.getnewcode'(call) {
    const kind = kindOf(call.data.bastype)
    const { parentid } = fields(call.data.data)
    return {
      ...view(kind, call, kind.blank(call.company)), parentid: Number(parentid) || 0,
      code: nextCode(kind, call, { parentid, isparent: call.data.isparent === true }),
    }
  },

  'qx.erp.bll.bas.account.createaccountcode'(call) {
    const { parentid, root } = fields(call.data.data)
    return { code: nextCode(kindOf(call.data.bastype), call, { parentid, root: text(root) || undefined }) }
  },

  'qx.erp.bll.bas.baseinfomanager.add'(call) {
    const kind = kindOf(call.data.bastype)
    needEnable(call, kind.power)
    return view(kind, call, add(kind, call, fields(call.data.data), call.data.isparent === true))
  },

  'qx.erp.bll.bas.baseinfomanager.modify'(call) {
    const kind = kindOf(call.data.bastype)
    needEnable(call, kind.power)
    const data = fields(call.data.data)
    const plain = plainFields(data)
    const row = existing(kind, call, plain)
    check(kind, call, row, plain)
    kind.accept?.(row, data, call)
    assign(kind, call, row, plain)
    if ('parentid' in plain) {
      const parent = parentOf(kind, call, plain.parentid)
      move(kind, call, row, parent)
      row.parentid = (parent ? idOf(kind)(parent as Row) : 0) as never
    }
    return view(kind, call, row)
  },

  /** Deleted records keep their place, marked; they can be restored. */
  'qx.erp.bll.bas.baseinfomanager.setenable'(call) {
    const kind = kindOf(call.data.bastype)
    needEnable(call, kind.power)
    const data = fields(call.data.data)
    const row = existing(kind, call, data)
    const flag = Number(data.flag) ? 1 : 0
    const kept = flag && kind.kept?.(row, call.company)
    if (kept) throw new Refusal(kept)
    const isFlagChanged = row.flag !== flag
    row.flag = flag as never
    return { success: true, isFlagChanged, ...view(kind, call, row) }
  },

  'qx.erp.bll.bas.baseinfomanager.remove'(call) {
    const kind = kindOf(call.data.bastype)
    needEnable(call, kind.power)
    const row = existing(kind, call, fields(call.data.data))
    const kept = kind.kept?.(row, call.company)
    if (kept) throw new Refusal(kept)
    const table = tableOf(kind, call)
    table.splice(table.indexOf(row), 1)
    return { success: true }
  },

  'qx.erp.bll.bas.baseinfomanager.checknamerepeat'(call) {
    const kind = kindOf(call.data.bastype)
    const fullname = text(call.data.fullname).trim()
    return {
      isrepeat: kind.rows(call.company).some((row) =>
        !row.flag && row.fullname === fullname && String(idOf(kind)(row)) !== text(call.data[kind.key])),
    }
  },

  'qx.erp.bll.bas.baseinfomanager.getforautocomplete'(call) {
    const kind = kindOf(call.data.bastype)
    needView(call, kind.power, ...kind.chosenfor)
    return {
      items: kind.rows(call.company).filter((row) => !row.isparent).map((row) => {
        const id = idOf(kind)(row)
        return { id, [kind.key]: id, fullname: row.fullname, code: row.code, easycode: row.easycode, flag: row.flag, tnode: row.tnode }
      }),
    }
  },

  'qx.erp.bll.bas.baseinfomanager.quicklyadd'(call) {
    const kind = kindOf(call.data.bastype)
    needEnable(call, kind.power)
    const fullname = text(call.data.fullname).trim()
    if (kind.rows(call.company).some((row) => !row.flag && row.fullname === fullname)) {
      throw new Refusal(`${kind.title}“${fullname}”已存在`)
    }
    const level = kind === kinds.customer ? call.company.levels.find((row) => !row.flag) : undefined
    return view(kind, call, add(kind, call, { fullname, dealertypeid: level?.dealertypeid, defaultclerk: call.operator.cid }, false))
  },

  'qx.erp.bll.bas.baseinfomanager.getbaseinfotree'(call) {
    const kind = kindOf(call.data.bastype)
    return classTree(kind, call, text(call.data.root) || kind.root)
  },

  'qx.erp.bll.bas.BaseInfoManager.AutoCodeNum'({ company, data }) {
    const [, start, number] = /^(.*?)(\d*)$/.exec(text(data.code))! as unknown as [string, string, string]
    for (let next = Number(number) + 1 + (Number(data.repeatcount) || 0); ; next++) {
      const ret = start + String(next).padStart(number.length, '0')
      if (!company.goods.some((goods) => goods.code === ret)) return { ret }
    }
  },

  'qx.erp.bll.bas.goods.getpycode': ({ data }) => ({ pinyin: initials(text(data.text)) }),

  'qx.erp.bll.bas.dealer.getdealerinfoforapp'(call) {
    const row = call.company.dealers.find((dealer) => String(dealer.did) === text(call.data.did))
    if (!row) throw new Refusal('往来单位不存在')
    const { power, chosenfor } = row.groupid === 1 ? kinds.customer : kinds.supplier
    needView(call, power, ...chosenfor)
    return viewDealers([row], call)[0]
  },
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

/** The classes of a kind as one tree under its top node. */
export function classTree(kind: AnyKind, call: Call, root = kind.root): ClassNode {
  const folders = kind.rows(call.company).filter((row) => row.isparent && !row.flag)
  const node = (row: Row, level: number): ClassNode => ({
    id: idOf(kind)(row), nodeid: idOf(kind)(row), parentid: row.parentid, fullname: row.fullname, tnode: row.tnode, level,
    children: folders.filter((child) => child.pnode === row.tnode).map((child) => node(child, level + 1)),
  })
  const top = folders.find((row) => row.tnode === root)
  if (!top) throw new Refusal(`${kind.title}没有分类`)
  return node(top, 0)
}
