/*
 * Answers the calls that list, open, add, change and remove base records, and those that propose
 * codes or check names. One set of methods serves all kinds: `kindOf` turns the bastype of a
 * request into a kind, whose rows, power, key and view do the rest. Methods wrapped in `changing`
 * have the operator's power checked before they run. What can't be done is thrown as a `Refusal`.
 */
import { fields, text, type Fields } from '../fields'
import { dealerKind, isKind, kinds, needChoice } from '../kinds'
import { COUNTED_DIGITS, nextCode, tableOf } from '../kinds/codes'
import { viewDealers } from '../kinds/dealers'
import { idOf, type AnyKind, type AnyRow } from '../kinds/kind'
import { classTree, listOf } from '../kinds/lists'
import { addRecord, changeRecord, checkUnused, existing } from '../kinds/storing'
import { needEnable, needView, type Call, type Method, type Methods } from '../method'
import { initials, isUnder } from '../records/base'
import { Refusal } from '../refusal'

const manager = 'qx.erp.bll.bas.baseinfomanager'

/**
 * The name is checked before it is used as an index, so callers can rely on getting a real kind.
 */
function kindOf(bastype: unknown): AnyKind {
  const name = text(bastype)
  if (!isKind(name)) throw new Refusal(`未知资料类型 ${name}`)
  return kinds[name]
}

/**
 * Kinds view whole lists, so a single row goes in as a list of one and is taken out again.
 */
const view = (kind: AnyKind, call: Call, row: AnyRow) => kind.view([row], call)[0]!

/** A method that changes records of a kind, for operators with its power; `data` is the record that was sent. */
const changing = (change: (kind: AnyKind, call: Call, data: Fields) => unknown): Method => (call) => {
  const kind = kindOf(call.data.bastype)
  needEnable(call, kind.power)
  const reply = change(kind, call, fields(call.data.data))
  // This comes after the change, so it works on the clerks as they are now. A change that was
  // refused never gets here.
  if (kind === kinds.clerk) call.state.endSessions()
  return reply
}

export const baseinfoMethods: Methods = {
  [`${manager}.getlist`](call) {
    // The bastype inside the condition goes first; the one beside it counts only if that is
    // missing.
    const kind = kindOf(fields(call.data.conditionparam).bastype ?? call.data.bastype)
    needView(call, kind.power)
    return listOf(kind, call)
  },

  [`${manager}.getone`](call) {
    const kind = kindOf(call.data.bastype)
    needView(call, kind.power)
    const row = existing(kind, call, fields(call.data.data))
    // Kinds without a `detail` of their own answer with the row as lists show it.
    return kind.detail?.(row, call) ?? { detail: view(kind, call, row) }
  },

  /** A blank record with the next free code: some editors take it whole, others its code alone. */
  [`${manager}.getnewcode`](call) {
    const { company, data } = call
    const kind = kindOf(data.bastype)
    const { parentid } = fields(data.data)
    // Nothing is stored here. The parent and code come after the view, so they replace the blank
    // record's own; a parent that is no number becomes 0.
    return {
      ...view(kind, call, kind.blank(company)), parentid: Number(parentid) || 0,
      code: nextCode(kind, company, { parentid, isparent: data.isparent === true }),
    }
  },

  'qx.erp.bll.bas.account.createaccountcode'({ company, data }) {
    const { parentid, root } = fields(data.data)
    return { code: nextCode(kindOf(data.bastype), company, { parentid, root: text(root) || undefined }) }
  },

  [`${manager}.add`]: changing((kind, call, data) => view(kind, call, addRecord(kind, call, data, call.data.isparent === true))),
  [`${manager}.modify`]: changing((kind, call, data) => view(kind, call, changeRecord(kind, call, data))),

  /** Marks a record as deleted, or restores it. */
  [`${manager}.setenable`]: changing((kind, call, data) => {
    const row = existing(kind, call, data)
    // Any number but 0 deletes; 0, a missing flag or a text that is no number restores.
    const flag = Number(data.flag) ? 1 : 0
    // Only a deletion can leave other records pointing at this one, so restoring needs no check.
    if (flag) checkUnused(kind, call, row)
    // Compared before the flag is overwritten, or it would never differ.
    const isFlagChanged = row.flag !== flag
    row.flag = flag as never
    return { success: true, isFlagChanged, ...view(kind, call, row) }
  }),

  [`${manager}.remove`]: changing((kind, call, data) => {
    const row = existing(kind, call, data)
    checkUnused(kind, call, row)
    const table = tableOf(kind, call.company)
    // The row is found by identity, so it must be the stored object: a copy would give -1, and
    // `splice` would take the last row instead.
    table.splice(table.indexOf(row), 1)
    return { success: true }
  }),

  [`${manager}.quicklyadd`]: changing((kind, call) => {
    const { company, operator } = call
    const fullname = text(call.data.fullname).trim()
    if (isNamed(kind, call, fullname)) throw new Refusal(`${kind.title}“${fullname}”已存在`)
    // A new customer gets the first level that isn't deleted; other kinds, or a company without
    // such a level, get none.
    const level = kind === kinds.customer ? company.levels.find(row => !row.flag) : undefined
    return view(kind, call, addRecord(kind, call, { fullname, dealertypeid: level?.dealertypeid, defaultclerk: operator.cid }))
  }),

  [`${manager}.checknamerepeat`](call) {
    const kind = kindOf(call.data.bastype)
    // The record's own id is left out of the search, so that a record keeping its name is no
    // repeat.
    return { isrepeat: isNamed(kind, call, text(call.data.fullname).trim(), text(call.data[kind.key])) }
  },

  [`${manager}.getforautocomplete`](call) {
    const kind = kindOf(call.data.bastype)
    needChoice(call, kind)
    return {
      items: kind.rows(call.company).filter(row => !row.isparent).map((row) => {
        const id = idOf(kind, row)
        return { id, [kind.key]: id, fullname: row.fullname, code: row.code, easycode: row.easycode, flag: row.flag, tnode: row.tnode }
      }),
    }
  },

  [`${manager}.getbaseinfotree`]({ company, data }) {
    const kind = kindOf(data.bastype)
    return classTree(kind, company, text(data.root) || kind.root)
  },

  [`${manager}.autocodenum`]({ company, data }) {
    // Proposes the next free product code by counting up the digits at the end. With at least
    // three digits counted, A009 becomes A010, or A011 if A010 is taken; A999 grows to A1000.
    const code = text(data.code)
    // Only the tail is searched, which keeps both the search short and the number small. The
    // pattern may match nothing, so there is always a result.
    const [number] = /\d*$/.exec(code.slice(-COUNTED_DIGITS))!
    const start = code.slice(0, code.length - number.length)
    // A count that is missing, negative or no number skips nothing, and none skips more than 1000.
    const skipped = Math.min(Math.max(0, Number(data.repeatcount) || 0), 1000)
    for (let next = Number(number) + 1 + skipped; ; next++) {
      const ret = start + String(next).padStart(number.length, '0')
      if (!company.goods.some(goods => goods.code === ret)) return { ret }
    }
  },

  'qx.erp.bll.bas.goods.getpycode': ({ data }) => ({ pinyin: initials(text(data.text)) }),

  'qx.erp.bll.bas.dealer.getdealerinfoforapp'(call) {
    const row = call.company.dealers.find(dealer => String(dealer.did) === text(call.data.did))
    if (!row) throw new Refusal('往来单位不存在')
    // The kind depends on the dealer's group, so the check has to wait until the dealer is found.
    needChoice(call, dealerKind(row.groupid))
    return viewDealers([row], call)[0]
  },
}

/** Whether another record of the kind has the name. Deleted records, categories and other kinds in the same table don't count. */
const isNamed = (kind: AnyKind, { company }: Call, fullname: string, own = '') =>
  kind.rows(company).some(row => !row.flag && !row.isparent && isUnder(row.tnode, kind.root) && row.fullname === fullname && String(idOf(kind, row)) !== own)
