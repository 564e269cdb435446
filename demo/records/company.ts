import { dayText } from '../dates'
import { startingAccounts, type Account } from './accounts'
import type { Attribute, AttributeGroup } from './attributes'
import { TOP } from './base'
import type { Bill } from './bills'
import { CUSTOMERS, dealer, startingLevels, SUPPLIERS, type Dealer, type Level } from './dealers'
import { goods, type Brand, type Goods } from './goods'
import type { Message } from './messages'
import type { OperationLog } from './oplogs'
import type { PrintTemplate } from './printtemplates'
import { startingSettings, type Settings } from './settings'
import { startingRoles, type Role, type Staff } from './staff'
import type { StockLimit } from './stocklimits'
import { store, type Store } from './stores'
import type { Unit, UnitGroup } from './units'

/** The records of one company. Balances, stock and other figures aren't stored: they are worked out from the bills. */
export type Company = {
  profileid: string
  realcompanyname: string
  logoimg: string
  /** The phone number with which the company registered. */
  cellphone: string
  addtime: string
  settings: Settings
  roles: Role[]
  staff: Staff[]
  stores: Store[]
  accounts: Account[]
  levels: Level[]
  dealers: Dealer[]
  brands: Brand[]
  units: Unit[]
  unitgroups: UnitGroup[]
  attributes: Attribute[]
  attributegroups: AttributeGroup[]
  goods: Goods[]
  bills: Bill[]
  /** The last bill id given out. It is stored, so that the id of a deleted draft isn't used again. */
  lastbillid: number
  messages: Message[]
  stocklimits: StockLimit[]
  /** Settings of the online shop, by the names under which clients save them. */
  shop: Record<string, string>
  /** The ids of deleted price traces, each with the bill that the deleted price came from. */
  forgottenprices: Map<string, number>
  oplogs: OperationLog[]
  /** The templates that somebody has changed, by type of bill or report. */
  printtemplates: Map<number, PrintTemplate>
  /** Settings that operators saved for themselves, such as the order of their boards. */
  operatorsettings: Map<string, string>
}

/** A company as it is on the day it registers. */
export function newCompany(profileid: string, realcompanyname: string, cellphone: string, now: Date): Company {
  return {
    profileid, realcompanyname, cellphone, logoimg: '', addtime: dayText(now), settings: startingSettings(),
    roles: startingRoles(),
    staff: [],
    stores: [store(1, '默认仓库')],
    accounts: startingAccounts(),
    levels: startingLevels(),
    dealers: [
      dealer(1, '客户', '1', CUSTOMERS, { isparent: 1, issys: 1 }),
      dealer(2, '供应商', '2', SUPPLIERS, { isparent: 1, issys: 1 }),
    ],
    brands: [],
    units: [],
    unitgroups: [],
    attributes: [],
    attributegroups: [],
    goods: [goods(1, '全部商品', '', TOP, { isparent: 1, issys: 1, pnode: '' })],
    bills: [],
    lastbillid: 1000,
    messages: [],
    stocklimits: [],
    shop: {},
    forgottenprices: new Map(),
    oplogs: [],
    printtemplates: new Map(),
    operatorsettings: new Map(),
  }
}
