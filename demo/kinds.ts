/*
 * Builds a table that maps names such as `customer` and `goods` to definitions of one shape: where
 * a company's records are found, what a blank one holds, how records turn into fields for the
 * client and, for some kinds, how an edit is taken over and what blocks a deletion. Customers and
 * suppliers come from one factory, the three kinds of accounts from another. The views look up
 * names in the company's other lists on each call, so the joined names aren't stored in the
 * records. The `accept` functions change the given record in place and throw a `Refusal` when they
 * reject the data.
 */
import { fields, text, type Call, type Fields } from './method'
import { BANK, FEES_AND_INCOME, type Account } from './records/accounts'
import { balances } from './records/arrears'
import { baseRecord, TOP, type BaseRecord } from './records/base'
import type { Company } from './records/company'
import { CUSTOMERS, dealer, mainContact, SUPPLIERS, type Contact, type Dealer } from './records/dealers'
import { goods, usualUnit, type Brand, type Goods, type GoodsUnit, type OpeningStock, type Unit } from './records/goods'
import { Ledger } from './records/ledger'
import { rolesOf, seesCost, type Role, type Staff } from './records/staff'
import { store, type Store } from './records/stores'
import { Refusal } from './refusal'

/** What stands in the place of a figure that the operator may not see. */
export const HIDDEN = '**'

/** One kind of base information: where its records lie, who may see them and how they travel. */
export interface Kind<Row extends BaseRecord> {
  title: string
  /** The field that holds a record's id. */
  key: string & keyof Row
  power: number
  /** The tree code under which the kind's records lie. */
  root: string
  codePrefix: string
  /**
   * May be the company's own array or, as for accounts, a filtered copy, so adding to the result
   * is no way to add a record.
   */
  rows(company: Company): Row[]
  blank(company: Company): Row
  /** Fields that the service keeps to itself or sets on its own. */
  own?: (keyof Row)[]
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

// The table below holds kinds of different records; each is consistent in itself.
export type AnyKind = Kind<BaseRecord & Record<string, never>>
/**
 * The cast is needed because `Row` stands in parameter positions, so a `Kind<Dealer>` doesn't fit
 * `AnyKind`. The definition itself is still checked against its own record type, but from here on
 * the compiler no longer notices when a row of one kind is passed to the functions of another.
 */
const kind = <Row extends BaseRecord>(definition: Kind<Row>) => definition as unknown as AnyKind

/** A copy of the record without the fields that stay here. */
const without = <Row extends BaseRecord>(row: Row, ...names: (keyof Row)[]): Fields =>
  Object.fromEntries(Object.entries(row).filter(([name]) => !names.includes(name as keyof Row)))

/**
 * Anything but an array counts as empty, so a missing `goodsunit` ends up at the check for at
 * least one unit. The elements themselves aren't checked.
 */
const list = (value: unknown) => (Array.isArray(value) ? value : []) as Fields[]
const dealers = (title: string, power: number, root: string, codePrefix: string): Kind<Dealer> => ({
  title, power, root, codePrefix, key: 'did',
  // Both kinds give the whole list of dealers; nothing here narrows it to `root`.
  rows: (company) => company.dealers,
  blank: () => dealer(0, '', '', root),
  own: ['groupid', 'contacts', 'createtime'],
  words: (row) => row.contacts.flatMap((contact) => [contact.name, contact.mobile]),
  view: viewDealers,
  // The contacts travel beside the record because `viewDealers` leaves them out.
  detail: (row, call) => ({ detail: viewDealers([row], call)[0], contactorlist: { datasource: row.contacts } }),
  accept(row, data) {
    // Without an array the stored contacts stay as they are, while an empty array removes them
    // all.
    if (!Array.isArray(data.contactorlist)) return
    // Position decides: three contacts get the ids 0, 1, 2 and the `usetype` 1, 0, 0, whatever the
    // client sent. A contact's id therefore changes when one before it is dropped.
    row.contacts = list(data.contactorlist).map((contact, id) =>
      ({ ...contact, id, usetype: id ? 0 : 1 }) as Contact)
  },
})

export function viewDealers(rows: Dealer[], { company }: Call): Fields[] {
  // Worked out once for all rows, as it covers the whole company.
  const owed = balances(company)
  return rows.map((row) => {
    const contact = mainContact(row)
    const level = company.levels.find((level) => level.dealertypeid === row.dealertypeid)?.fullname ?? ''
    const store = company.stores.find((store) => store.sid === row.default_sid)
    const balance = owed.get(row.did) ?? 0
    // The looked-up fields follow the spread, so they win over fields of the same name in the
    // record. `contactorid` tests the contact and not its id, because the first contact has the id
    // 0, which must become '0' and not ''. The balance goes under `artotal` for group 1 and under
    // `aptotal` for the others.
    return {
      ...without(row, 'contacts'),
      tfullname: level, dtypefullname: level,
      parentfullname: company.dealers.find((parent) => parent.did === row.parentid && !parent.issys)?.fullname ?? '',
      cfullname: company.staff.find((staff) => staff.cid === row.defaultclerk)?.fullname ?? '',
      sid: store?.sid ?? 0, sfullname: store?.fullname ?? '',
      c_name: contact?.name ?? '', c_mobile: contact?.mobile ?? '', c_address_d: contact?.address ?? '',
      contactorid: contact ? String(contact.id) : '',
      provinceid: '', cityid: '', distictid: '', streetid: '', zipcode: '',
      [row.groupid === 1 ? 'artotal' : 'aptotal']: balance,
    }
  })
}

const accounts = (title: string, bastype: Account['bastype'], root: string): Kind<Account> => ({
  title, root, power: 99, codePrefix: '', key: 'aid',
  // Fees and incomes share one root, so the tree code can't separate them and `bastype` does; the
  // record lying exactly at the root belongs to both lists. Banks are found by the start of their
  // tree code.
  rows: (company) => company.accounts.filter((account) =>
    root === FEES_AND_INCOME ? account.bastype === bastype || account.tnode === root : account.tnode.startsWith(root)),
  blank: () => ({
    ...baseRecord('', '', root), aid: 0, bastype, jd: bastype === 'otherincome' ? 0 : 1, initotal: 0,
    bankaddress: '', bankaccountname: '', bankaccount: '',
  }),
  own: ['bastype', 'jd'],
  // The parent is looked up among all accounts, and a system record as parent gives an empty name.
  view: (rows, { company }) => rows.map((row) => ({
    ...row, parentfullname: company.accounts.find((parent) => parent.aid === row.parentid && !parent.issys)?.fullname ?? '',
  })),
})

export function viewGoods(rows: Goods[], { company, operator }: Call): Fields[] {
  // Without this right, `prebuyprice` is the text `HIDDEN` instead of a number, so readers of the
  // view must not calculate with it unchecked.
  const cost = seesCost(company, operator)
  return rows.map((row) => {
    const unit = usualUnit(row)
    return {
      ...without(row, 'units', 'imgs', 'deal1s', 'deal2s', 'initstock'), imgurl: row.imgs[0]?.url ?? '',
      parentfullname: company.goods.find((parent) => parent.gid === row.parentid && !parent.issys)?.fullname ?? '',
      brandfullname: company.brands.find((brand) => brand.brandid === row.brandid)?.fullname ?? '',
      uid: unit?.uid ?? 0, ufullname: unit?.ufullname ?? '',
      prebuyprice: cost ? unit?.prebuyprice ?? 0 : HIDDEN,
      presaleprice: unit?.presaleprice ?? 0, retailprice: unit?.retailprice ?? 0,
    }
  })
}

/**
 * `known` steps in for what isn't a number, such as undefined or '**'. An empty string or null
 * becomes 0, not `known`. If `known` is itself undefined, the default 0 applies.
 */
const number = (value: unknown, known = 0) => Number.isFinite(Number(value)) ? Number(value) : known

/** Units as the goods editor sends them; a hidden purchase price stays what it was. */
function goodsUnits(units: Fields[], known: GoodsUnit[]): GoodsUnit[] {
  // The first unit is the basic one with `unittype` 1; the second becomes 辅助单位1 with `unittype` 0.
  // Reordering the units therefore changes their roles.
  return units.map((unit, at) => {
    // Matched by id, not by position. With a stored price of 8, a sent '**' gives 8 again; a unit
    // that wasn't there before gets 0.
    const before = known.find(({ uid }) => uid === Number(unit.uid))
    return {
      uid: number(unit.uid), ufullname: text(unit.ufullname || unit.unitname || unit.fullname),
      unittype: at ? 0 : 1, usetype: number(unit.usetype), unitrate: number(unit.unitrate, 1), barcode: text(unit.barcode),
      prebuyprice: number(unit.prebuyprice, before?.prebuyprice), presaleprice: number(unit.presaleprice),
      retailprice: number(unit.retailprice), weight: number(unit.weight), volume: number(unit.volume),
      ufixedname: at ? `辅助单位${at}` : '基本单位',
    }
  })
}

export const kinds: Record<string, AnyKind> = {
  customer: kind(dealers('客户', 42, CUSTOMERS, 'K')),
  supplier: kind(dealers('供应商', 40, SUPPLIERS, 'G')),

  store: kind<Store>({
    title: '仓库', key: 'sid', power: 60, root: TOP, codePrefix: '',
    rows: (company) => company.stores,
    blank: () => store(0, ''),
    words: (row) => [row.dutyofficer, row.tel],
    view: (rows) => rows.map((row) => ({ ...row })),
    kept(row, company) {
      // Stores with `flag` set don't count, so a store can't go if all others are flagged.
      if (company.stores.every((store) => store === row || store.flag)) return '至少要保留一个仓库'
      const ledger = new Ledger(company)
      // Any quantity other than 0 blocks the deletion, a negative one too.
      return company.goods.some(({ gid }) => ledger.qty(gid, row.sid)) && `“${row.fullname}”还有库存，不能删除`
    },
  }),

  clerk: kind<Staff>({
    title: '职员', key: 'cid', power: 90, root: TOP, codePrefix: 'Z',
    rows: (company) => company.staff,
    blank: () => ({
      ...baseRecord('', '', TOP), cid: 0, tel: '', gender: '0', position: '', idcard: '', username: '', passwordhash: '',
      cellphone: '', roles: '', scope_bill_creator: 0, su: 0,
    }),
    own: ['passwordhash', 'cellphone', 'su', 'username'],
    words: (row) => [row.tel],
    view: viewStaff,
    accept(row, data, call) {
      const username = text(data.username).trim()
      // Asked of the whole state and not just of this company's staff. An empty name skips the
      // search, so many clerks can do without a login.
      const known = username && call.state.findOperator(username)
      // Finding the record itself is fine; otherwise saving a clerk with an unchanged name would
      // be refused.
      if (known && known.operator !== row) throw new Refusal(`用户名“${username}”已被使用`)
      // A password is demanded only while none is stored; later an empty `pwd` keeps the old one.
      if (username && !row.passwordhash && !text(data.pwd)) throw new Refusal('请输入登录密码')
      row.username = username
      // Taking away the login name drops the password as well, so a name given later needs a new
      // one.
      if (!username) row.passwordhash = ''
      if (username && text(data.pwd)) call.state.changePassword(row, text(data.pwd), call.session)
    },
    // `!!` turns the number 0 into false, as `kept` must return a text or false.
    kept: (row) => !!row.su && '超级管理员不允许删除！',
  }),

  bank: kind(accounts('账户', 'bank', BANK)),
  fee: kind(accounts('费用', 'fee', FEES_AND_INCOME)),
  otherincome: kind(accounts('收入', 'otherincome', FEES_AND_INCOME)),

  customertype: kind({
    title: '客户级别', key: 'dealertypeid', power: 42, root: TOP, codePrefix: 'J',
    rows: (company) => company.levels,
    blank: () => ({ ...baseRecord('', '', TOP), dealertypeid: 0, salepricetype: '2', opflag: '*', discount: 1, exp: '' }),
    view: (rows) => rows.map((row) => ({ ...row, dtypefullname: row.fullname, defaultprice: row.exp })),
    kept: (row, { dealers }) => dealers.some((dealer) => dealer.dealertypeid === row.dealertypeid) && '该级别下还有客户，不能删除',
  }),

  brand: kind<Brand>({
    title: '品牌', key: 'brandid', power: 20, root: TOP, codePrefix: 'P',
    rows: (company) => company.brands,
    blank: () => ({ ...baseRecord('', '', TOP), brandid: 0 }),
    view: (rows) => rows.map((row) => ({ ...row })),
    kept: (row, company) => company.goods.some((goods) => goods.brandid === row.brandid) && '该品牌下还有商品，不能删除',
  }),

  unit: kind<Unit>({
    title: '单位', key: 'uid', power: 0, root: TOP, codePrefix: 'U',
    rows: (company) => company.units,
    blank: () => ({ ...baseRecord('', '', TOP), uid: 0, unitname: '', isdefault: 0 }),
    view: (rows) => rows.map((row) => ({ ...row })),
  }),

  role: kind<Role>({
    title: '岗位', key: 'roleid', power: 90, root: TOP, codePrefix: 'G',
    rows: (company) => company.roles,
    blank: () => ({ ...baseRecord('', '', TOP), roleid: 0, powers: {}, viewcost: false }),
    own: ['powers', 'viewcost'],
    view: (rows) => rows.map((row) => without(row, 'powers')),
    kept(row, { staff }) {
      if (row.issys) return '系统内置岗位权限不允许删除！'
      // `roles` is a list of ids joined by commas. It is split because a plain text search would
      // find role 1 in '12,3'.
      return staff.some(({ roles }) => roles.split(',').includes(String(row.roleid))) && '该岗位下还有职员，不能删除'
    },
  }),

  goods: kind<Goods>({
    title: '商品', key: 'gid', power: 20, root: TOP, codePrefix: '',
    rows: (company) => company.goods,
    blank: () => goods(0, '', '', TOP),
    own: ['units', 'imgs', 'deal1s', 'deal2s', 'initstock'],
    words: (row) => [row.barcode, row.spec, ...row.units.map((unit) => unit.barcode)],
    view: viewGoods,
    // Hidden prices are put into copies of the units, so the stored prices stay intact. When the
    // editor sends '**' back, `goodsUnits` restores the stored price.
    detail: (row, call) => ({
      goodsinfo: viewGoods([row], call)[0],
      goodsunit: seesCost(call.company, call.operator) ? row.units : row.units.map((unit) => ({ ...unit, prebuyprice: HIDDEN })),
      imgs: { datasource: row.imgs }, deal1s: row.deal1s, deal2s: row.deal2s, initstock: row.initstock,
    }),
    accept(row, data, { company }) {
      const barcode = text(fields(data.goodsinfo).barcode)
      // An empty barcode is never a duplicate.
      const taken = barcode && company.goods.some((other) => other !== row && other.barcode === barcode)
      // The client can override this refusal by sending `disablebarcoderepet`.
      if (taken && !fields(data.goodsinfo).disablebarcoderepet) throw new Refusal('coderepeat')
      // Has to be read before `row.units` is replaced, as hidden prices are taken from the old
      // units.
      const units = goodsUnits(list(data.goodsunit), row.units)
      // Only categories may be without units.
      if (!row.isparent && !units.length) throw new Refusal('请至少录入一个单位')
      row.units = units
      // A part that isn't sent as an array keeps its stored value.
      for (const part of ['imgs', 'deal1s', 'deal2s', 'initstock'] as const) {
        if (Array.isArray(data[part])) row[part] = list(data[part]) as never
      }
      // Summed after the loop, so it fits the stock whether or not new stock was sent. `Number`
      // matters because entries are stored as sent: with '5' and '7' it gives 12, where plain `+`
      // would join texts.
      row.initqty = (row.initstock as OpeningStock[]).reduce((sum, stock) => sum + Number(stock.initqty), 0)
      row.usemultiunit = row.units.length > 1 ? 1 : 0
    },
  }),
}

/**
 * Must remain a function declaration: the table above refers to it while the module loads, and a
 * `const` would not be set yet.
 */
export function viewStaff(rows: Staff[], { company }: Call): Fields[] {
  return rows.map((row) => ({
    ...without(row, 'passwordhash', 'cellphone'),
    cfullname: row.fullname, gendername: row.gender === '1' ? '女' : '男',
    opid: row.username ? row.cid : '', type: row.position || '职员',
    rolename: rolesOf(company, row).map((role) => role.fullname).join(','),
  }))
}
