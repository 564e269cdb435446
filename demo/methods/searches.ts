import { kinds } from '../kinds'
import { viewGoods } from '../kinds/goods'
import { choices, listQuery, pageOf, select } from '../listing'
import { fields, needView, text, type Call, type Fields, type Methods } from '../method'
import { sumMoney } from '../money'
import { usualUnit, type Goods } from '../records/goods'
import { Ledger } from '../records/ledger'
import { seesCost } from '../records/staff'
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
    const { condition } = query
    const ledger = new Ledger(company)
    const sid = Number(condition.sid) || undefined
    const rows = select(company.goods, '00000', query, (row) => row.gid, goodsWords)
      .filter((row) => condition.noshownegtive !== true || ledger.qty(row.gid, sid) > 0)
    const { datasource, rowcount } = pageOf(rows, query)
    return { datasource: goodsRows(datasource, call, ledger, sid), rowcount }
  },

  'QX.ERP.BLL.Bas.Goods.SearchGoodsByBarcodes'(call) {
    const { company, data } = call
    const barcodes = text(data.barcodes).split(/[,\s]+/).filter(Boolean)
    const found = company.goods.filter((row) => !row.flag && row.units.some((unit) => barcodes.includes(unit.barcode)))
    return goodsRows(found, call, new Ledger(company), Number(data.sid) || undefined)
      .map((row) => ({ ...row, mqty: 1, ...scannedUnit(row, barcodes) }))
  },
}

const goodsWords = (row: Goods) =>
  [row.fullname, row.code, row.easycode, row.spec, row.barcode, ...row.units.map((unit) => unit.barcode)]

/** Goods with what a bill needs of them: stock, price and units. */
function goodsRows(rows: Goods[], call: Call, ledger: Ledger, sid?: number): Fields[] {
  const { company, operator } = call
  const dealer = company.dealers.find((row) => String(row.did) === text(fields(call.data.conditionparam).did))
  const buying = dealer?.groupid === 2
  const level = company.levels.find((row) => row.dealertypeid === dealer?.dealertypeid)
  const store = company.stores.find((row) => row.sid === sid)
  const cost = seesCost(company, operator)
  const views = viewGoods(rows, call)
  return rows.map((row, at) => {
    const stock = ledger.qty(row.gid, sid)
    const perUnit = row.units.map((unit) => {
      const sale = level?.salepricetype === '1' ? unit.retailprice : unit.presaleprice * (level?.discount ?? 1)
      return {
        gid: row.gid, skuid: row.gid, uid: unit.uid, uname: unit.ufullname, unitrate: unit.unitrate, barcode: unit.barcode,
        deal1id: 0, deal1name: '', deal2id: 0, deal2name: '',
        price: Math.round((buying ? (cost ? unit.prebuyprice : 0) : sale) * 100) / 100,
        retailprice: unit.retailprice, qty: stock / unit.unitrate, realqty: Math.floor(stock / unit.unitrate * 100) / 100,
        ...(cost ? { prebuyprice: unit.prebuyprice, costprice: Math.round(ledger.cost(row.gid) * unit.unitrate * 100) / 100 } : {}),
      }
    })
    const usual = usualUnit(row)
    return {
      ...views[at], ...perUnit.find((unit) => unit.uid === usual?.uid),
      sid: store?.sid ?? 0, sfullname: store?.fullname ?? '', usedeal1: 0, usedeal2: 0, deal3id: 0,
      unitlist: row.units.map(({ uid, ufullname, unittype, usetype, unitrate }) =>
        ({ uid, unitname: ufullname, unittype, usetype, unitrate })),
      skus: perUnit,
    }
  })
}

/** A barcode names a unit as well as the goods. */
const scannedUnit = (row: Fields, barcodes: string[]) =>
  (row.skus as Fields[]).find((unit) => barcodes.includes(text(unit.barcode)))
