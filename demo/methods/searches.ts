import { kinds } from '../kinds'
import { askedFor, goodsRows, scannedRows } from '../kinds/goodsrows'
import { choices, listQuery, pageOf, select, type ListQuery } from '../listing'
import { fields, needView, text, type Call, type Fields, type Methods } from '../method'
import { sumMoney } from '../money'
import { billKinds } from '../records/billkinds'
import { Ledger } from '../records/ledger'
import { classTree, listOf } from './baseinfo'

const search = (bastype: keyof typeof kinds) => (call: Call) => listOf(kinds[bastype], call)

export const searchMethods: Methods = {
  // Whoever writes or filters bills chooses among these; no power guards them.
  'qx.erp.bll.bas.store.search': search('store'),
  'qx.erp.bll.bas.clerk.search'(call) {
    const { datasource, rowcount } = search('clerk')(call)
    return {
      datasource: datasource.map(({ cid, code, fullname, rolename, position, flag, tnode }) =>
        ({ cid, code, fullname, rolename: rolename || position, flag, tnode })),
      rowcount,
    }
  },
  'qx.erp.bll.bas.brand.search': search('brand'),
  'qx.erp.bll.bas.unit.search': search('unit'),
  'qx.erp.bll.bas.role.search': search('role'),
  'qx.erp.bll.bas.dealertype.search': search('customertype'),
  'qx.erp.bll.bas.dealertype.getlist': search('customertype'),

  'qx.erp.bll.bas.store.getallList': ({ company }) => company.stores.filter((store) => !store.flag && !store.isparent),

  'qx.erp.bll.bas.store.getone': ({ company, data }) =>
    company.stores.find((store) => String(store.sid) === text(data.sid ?? fields(data.data).sid)),

  'qx.erp.bll.bas.clerk.getlist'(call) {
    needView(call, 90)
    return search('clerk')(call)
  },

  'qx.erp.bll.bas.role.getlist'(call) {
    needView(call, 90)
    return search('role')(call)
  },

  /** Accounts, fee types and income types lie in one tree; `jd` tells fees (1) from income (0). */
  'qx.erp.bll.bas.account.search'({ company, data }) {
    const query = listQuery(data)
    const side = text(query.condition.jd)
    const rows = select(company.accounts, '00000', query, (row) => row.aid, (row) => [row.fullname, row.code, row.easycode])
    return pageOf(rows.filter((row) => side === '' || side === '-1' || String(row.jd) === side), query)
  },

  'qx.erp.bll.bas.account.getlist'(call) {
    needView(call, 99)
    const { bastype } = listQuery(call.data).condition
    return search(bastype === 'fee' || bastype === 'otherincome' ? bastype : 'bank')(call)
  },

  'qx.erp.bll.bas.dealer.search'(call) {
    const bastype = text(listQuery(call.data).condition.groupid) === '2' ? 'supplier' : 'customer'
    needView(call, kinds[bastype].power, ...kinds[bastype].chosenfor)
    return search(bastype)(call)
  },

  'qx.erp.bll.bas.customer.getlist'(call) {
    needView(call, 42)
    const { company, data } = call
    const query = listQuery(data)
    const { condition } = query
    const only = (field: string) => choices(condition[field])
    const within = (day: string, begin: unknown, end: unknown) =>
      (!text(begin) || (!!day && day >= text(begin))) && (!text(end) || (!!day && day <= text(end)))
    const lastTrade = new Map<number, string>()
    for (const { header } of company.bills) {
      if (header.billdate > (lastTrade.get(header.did) ?? '')) lastTrade.set(header.did, header.billdate)
    }
    const kind = kinds.customer
    const rows = select(company.dealers, kind.root, query, (row) => row.did, (row) => [row.fullname, row.code, row.easycode])
      .filter((row) => (only('dealertypeid')?.includes(String(row.dealertypeid)) ?? true)
        && (only('cid')?.includes(String(row.defaultclerk)) ?? true)
        && (only('sid')?.includes(String(row.default_sid)) ?? true)
        && within(row.createtime.slice(0, 10), condition.createtimebegin, condition.createtimeend)
        && within(lastTrade.get(row.did) ?? '', condition.lasttradedatebegin, condition.lasttradedateend))
    const views = kind.view(rows as never[], call)
    return {
      ...pageOf(views, query),
      sumdatasource: { totaldealer: rows.length, artotal: sumMoney(views.map((row) => Number(row.artotal))) },
    }
  },

  'qx.erp.bll.bas.goods.getgoodstree': (call) => classTree(kinds.goods, call),

  'qx.erp.bll.bas.goods.searchgoodswithfullinfo'(call) {
    const { company, data } = call
    const query = listQuery(data)
    const ledger = new Ledger(company)
    const asked = askedFor(query.condition)
    const rows = wantedGoods(call, query).filter(({ gid }) => !wantsStock(query.condition) || ledger.stock({ gid }, asked.sid).shelf > 0)
    const { datasource, rowcount } = pageOf(rows, query)
    return { datasource: goodsRows(datasource, call, { ...asked, ledger }), rowcount }
  },

  /** Each variant is a row of its own, in the base unit. */
  'qx.erp.bll.bas.goods.searchgoodsskuforapp'(call) {
    const query = listQuery(call.data)
    const all = goodsRows(wantedGoods(call, query), call, askedFor(query.condition))
    const rows = all.flatMap((row): Fields[] => {
      const base = (row.unitlist as Fields[]).find(({ unittype }) => unittype === 1)
      return (row.skus as Fields[]).filter(({ uid }) => uid === base?.uid).map((sku) => ({ ...row, ...sku, skus: undefined }))
    })
    const { datasource, rowcount } = pageOf(rows.filter(({ realqty }) => !wantsStock(query.condition) || Number(realqty) > 0), query)
    return { datasource, rowcount }
  },

  'QX.ERP.BLL.Bas.Goods.SearchGoodsByBarcodes': scannedRows,
}

function wantedGoods({ company }: Call, query: ListQuery) {
  return select(company.goods, '00000', query, (row) => row.gid, (row) =>
    [row.fullname, row.code, row.easycode, row.spec, row.barcode, ...row.units.map((unit) => unit.barcode)])
    .filter(({ isputon }) => query.condition.haveshelves !== true || isputon)
}

/** Goods that come in need no stock, unless the operator asks for it in so many words. */
const wantsStock = ({ noshownegtive, shownegative, billtype }: Fields) =>
  noshownegtive === true && (shownegative === false || billKinds[Number(billtype)]?.store !== 'sin')
