/*
 * Answers the lists from which clients choose records and the lists on the pages where records are
 * maintained. Most are one kind of record passed through listOf, and differ in whether a power is
 * checked first. The customer list does more: it also filters by type, clerk, store, day of
 * creation and day of last trade, and adds totals.
 */
import { hasId, inPeriod } from '../conditions'
import { fields, text } from '../fields'
import { dealerKind, kinds, needChoice } from '../kinds'
import { everyAccount } from '../kinds/accounts'
import { kind, type AnyKind } from '../kinds/kind'
import { listOf, wantedRecords } from '../kinds/lists'
import { listQuery, pageOf } from '../listing'
import { needView, type Method, type Methods } from '../method'
import { sumMoney } from '../money'
import { isPosted } from '../records/bills'

/** A list to choose from while writing or filtering bills. It needs no power. */
const search = (kind: AnyKind): Method => call => listOf(kind, call)

/** The list on the page where records of the kind are maintained. It needs the kind's power. */
const maintained = (kind: AnyKind): Method => (call) => {
  // Checked at each call, before any record is read.
  needView(call, kind.power)
  return listOf(kind, call)
}

export const searchMethods: Methods = {
  'qx.erp.bll.bas.store.search': search(kinds.store),
  'qx.erp.bll.bas.brand.search': search(kinds.brand),
  'qx.erp.bll.bas.unit.search': search(kinds.unit),
  'qx.erp.bll.bas.role.search': search(kinds.role),
  'qx.erp.bll.bas.dealertype.search': search(kinds.customertype),
  'qx.erp.bll.bas.dealertype.getlist': search(kinds.customertype),
  /** Accounts, fee types and income types lie in one tree. */
  'qx.erp.bll.bas.account.search'(call) {
    // The wider kind is used so that one search covers the whole tree; the answer is then cut down
    // to the fields named below.
    const { datasource, rowcount } = listOf(kind(everyAccount), call)
    return {
      datasource: datasource.map(({ aid, code, fullname, flag, tnode, isparent, parentid }) => ({ aid, code, fullname, flag, tnode, isparent, parentid })),
      rowcount,
    }
  },
  'qx.erp.bll.bas.clerk.search'(call) {
    const { datasource, rowcount } = listOf(kinds.clerk, call)
    // This list needs no power, so it passes on only these fields and leaves out others of the
    // staff record, such as the phone number. A clerk without a role name shows the position in
    // its place.
    return {
      datasource: datasource.map(({ cid, code, fullname, rolename, position, flag, tnode }) =>
        ({ cid, code, fullname, rolename: rolename || position, flag, tnode })),
      rowcount,
    }
  },

  'qx.erp.bll.bas.store.getallList': ({ company }) => company.stores.filter(store => !store.flag && !store.isparent),

  'qx.erp.bll.bas.store.getone': ({ company, data }) =>
    company.stores.find(store => String(store.sid) === text(data.sid ?? fields(data.data).sid)),

  'qx.erp.bll.bas.clerk.getlist': maintained(kinds.clerk),
  'qx.erp.bll.bas.role.getlist': maintained(kinds.role),

  'qx.erp.bll.bas.account.getlist'(call) {
    const { bastype } = listQuery(call.data).condition
    // A missing or unknown type falls back to 'bank'. The power checked is that of the kind picked
    // here, so fees and bank accounts can require different ones.
    return maintained(kinds[bastype === 'fee' || bastype === 'otherincome' ? bastype : 'bank'])(call)
  },

  'qx.erp.bll.bas.dealer.search'(call) {
    // The group in the condition decides which kind of dealer is listed, and needChoice has to
    // allow that kind before anything is read.
    const kind = dealerKind(listQuery(call.data).condition.groupid)
    needChoice(call, kind)
    return listOf(kind, call)
  },

  'qx.erp.bll.bas.customer.getlist'(call) {
    const { company, data } = call
    const kind = kinds.customer
    needView(call, kind.power)
    const query = listQuery(data)
    const { dealertypeid, cid, sid, createtimebegin, createtimeend, lasttradedatebegin, lasttradedateend } = query.condition
    const lastTrades = new Map<number, string>()
    for (const { header: { did, billdate } } of company.bills.filter(isPosted)) {
      // Keeps the latest day per dealer over posted bills of whatever type. Days are compared as
      // text, which works because the year comes first: '2024-05-02' is greater than '2024-04-30'.
      if (billdate > (lastTrades.get(did) ?? '')) lastTrades.set(did, billdate)
    }
    /** A customer without such a day, because nothing was traded yet, is listed only if no period is asked for. */
    const isWithin = (day: string, begin: unknown, end: unknown) => day ? inPeriod(day, begin, end) : !text(begin) && !text(end)
    // Holds the ids that meet the conditions special to customers. The general conditions are
    // applied by wantedRecords below, and a row has to pass both.
    const customers = new Set(company.dealers.filter(row =>
      hasId(dealertypeid, row.dealertypeid) && hasId(cid, row.defaultclerk) && hasId(sid, row.default_sid)
      && isWithin(row.createtime.slice(0, 10), createtimebegin, createtimeend)
      && isWithin(lastTrades.get(row.did) ?? '', lasttradedatebegin, lasttradedateend)).map(({ did }) => did))
    const rows = kind.view(wantedRecords(kind, company, query).filter(({ did }) => customers.has(did)), call)
    // The totals cover all rows that fit, not just the page returned. With 45 customers found and
    // 20 on a page, totaldealer is 45.
    return { ...pageOf(rows, query), sumdatasource: { totaldealer: rows.length, artotal: sumMoney(rows.map(row => Number(row.artotal))) } }
  },
}
