/*
 * Builds the company with which the demo starts and later extends its trade as days pass.
 * `startingCompany` keeps one finished company and hands out copies, while `carryOn` changes the
 * company that it is given. Stores, staff, accounts, dealers and products are set up first,
 * because the made-up bills refer to them. Notices follow the trade, as they are made from the
 * filed bills.
 */
import { addBillNotice, addDayNotice } from '../books/notices'
import { dayFrom, dayText } from '../dates'
import { hashPassword } from '../passwords'
import { BANK, CASH, FEES_AND_INCOME, type Account } from '../records/accounts'
import { baseRecord, childNode, nextNode, TOP } from '../records/base'
import { isPosted, type Bill } from '../records/bills'
import { newCompany, type Company } from '../records/company'
import { logMornings } from '../records/oplogs'
import type { Staff } from '../records/staff'
import { store } from '../records/stores'
import { addAssortment } from './assortment'
import { addDealers } from './dealers'
import { leaveUnfinished, trade } from './trade'

/** The logins with a password. "体验一下" signs in as `EXPERIENCE`, which has none. */
export const startingLogins = [
  { username: 'admin', cellphone: '13800001001', password: 'tf123456', title: '管理员：全部权限' },
  { username: 'sales', cellphone: '13800001003', password: 'xs123456', title: '业务员：销售和客户，不见采购和成本' },
  { username: 'stock', cellphone: '13800001005', password: 'ck123456', title: '仓管员：库存和仓库' },
]
/**
 * The user name of the second staff member. It isn't among `startingLogins`, so its `passwordhash`
 * stays empty.
 */
export const EXPERIENCE = 'demo'

export const STARTING_PROFILE = '10001'

/**
 * Whole days of trade before today; today's trade comes on top.
 */
const DAYS = 45

/**
 * Shared by all callers in the process, so it must not be handed out itself.
 */
let latest: { madeAt: Date, company: Company } | undefined

/** The company with which the demo starts. Making up its trade takes a while, so that is done once a day and then copied. */
export function startingCompany(now: Date): Company {
  // A company made later than `now` can't serve, even on the same day: made at 15:00, it would
  // show a caller at 09:00 bills from the future.
  if (!latest || dayText(latest.madeAt) !== dayText(now) || latest.madeAt > now) latest = { madeAt: now, company: wholesaler(now) }
  return structuredClone(latest.company)
}

/** A wholesaler of hardware and household goods, with made-up trade of the last weeks. */
function wholesaler(now: Date): Company {
  const company = newCompany(STARTING_PROFILE, '宁波禾顺五金日杂批发有限公司', '13800001001', dayFrom(now, -420))
  // Must be set before the trade: `Desk.file` reads the delivery setting for each sale and
  // purchase, and without it `deliver` makes no bills.
  Object.assign(company.settings, { Deal1Enable: true, Deal2Enable: true, EnableReceiveAndDeliveryByEnterprice: true })
  company.shop = {
    mall_name: '禾顺五金网上商城',
    mall_logistics: JSON.stringify({
      returninfo: { username: '赵勇', tel: '13800001005', addr: '浙江省宁波市海曙区古林镇物流路18号', address: '古林镇物流路18号' },
      deliveryinfo: { username: '赵勇', tel: '13800001005', addr: '浙江省宁波市海曙区古林镇物流路18号' },
    }),
  }
  // The order counts: `sell` treats the first store as the main source for wholesale and the
  // second as the shop. The last one is flagged, so `Desk` leaves it out.
  company.stores = [
    store(1, '总仓', { dutyofficer: '赵勇', tel: '0574-55500001', address: '海曙区古林镇物流路18号A3库' }),
    store(2, '门市部', { dutyofficer: '王丽', tel: '0574-55500002', address: '鄞州区建材市场2排11号' }),
    store(3, '北仑分仓', { dutyofficer: '孙强', tel: '13800001006', address: '北仑区大碶街道坝头路6号' }),
    store(4, '次品仓', { dutyofficer: '赵勇', memo: '待退厂和报损' }),
    store(5, '送货车（浙B·D0521）随车库存', { dutyofficer: '孙强', tel: '13800001006' }),
    store(6, '旧街仓库', { address: '海曙区旧街12号', memo: '已退租', flag: 1 }),
  ]
  company.staff = staff()
  company.accounts.push(...accounts(company.accounts))
  addDealers(company, now)
  addAssortment(company)
  // Dealers and products must exist by now. `Desk` lists them once, when it is created, and
  // `trade` does nothing if one of these lists is empty.
  trade(company, dayFrom(now, -DAYS), now)
  leaveUnfinished(company, now)
  // Notices cover today and the six days before it.
  const since = dayFrom(now, -6)
  informOperators(company, company.bills.filter(({ header }) => header.billdate >= dayText(since)), since, now)
  logMornings(company, since, now)
  return company
}

/** Makes up the trade since `lastDay`, the last day for which the company has any. */
export function carryOn(company: Company, lastDay: Date, now: Date) {
  const known = company.bills.length
  trade(company, dayFrom(lastDay, 1), now)
  // Starts at `lastDay`, a day before the new trade, because that day's overview had to wait for
  // midnight. From the 3rd to the 5th, bills are made for the 4th and 5th, overviews for the 3rd
  // and 4th.
  informOperators(company, company.bills.slice(known), lastDay, now)
  logMornings(company, dayFrom(lastDay, 1), now)
}

function staff(): Staff[] {
  // `cid` also gives the code, the tree node and the last digit of `tel`, which has 11 digits as
  // long as `cid` has one. Nobody can sign in without a `username`.
  const person = (cid: number, fullname: string, gender: string, position: string, roles: string, rest: Partial<Staff> = {}): Staff => ({
    ...baseRecord(fullname, `Z${String(cid).padStart(3, '0')}`, childNode(TOP, cid)), cid, gender, position, roles,
    tel: `1380000100${cid}`, idcard: '', username: '', passwordhash: '', cellphone: '', scope_bill_creator: 0, su: 0, ...rest,
  })
  const people = [
    person(1, '周建国', '0', '总经理', '1', { su: 1, username: 'admin' }),
    person(2, '何静', '1', '店长', '1', { username: EXPERIENCE }),
    person(3, '陈志强', '0', '业务员', '2', { username: 'sales' }),
    person(4, '王丽', '1', '业务员', '2'),
    person(5, '赵勇', '0', '仓管', '3', { username: 'stock' }),
    person(6, '孙强', '0', '送货', ''),
    person(7, '吴敏', '1', '采购', '4'),
    person(8, '郑文娟', '1', '会计', '5'),
  ]
  for (const { username, cellphone, password } of startingLogins) {
    // Each starting login needs a person with its `username` in the list above; otherwise this
    // throws.
    Object.assign(people.find(row => row.username === username)!, { cellphone, passwordhash: hashPassword(password) })
  }
  return people
}

function accounts(known: Account[]): Account[] {
  const all = [...known]
  const add = (parent: string, code: string, fullname: string, rest: Partial<Account>) => {
    const folder = all.find(account => account.tnode === parent)!
    // With n accounts so far, the new `aid` is n + 1. It stays unique if the known accounts are
    // numbered from 1 to n.
    const account: Account = {
      ...baseRecord(fullname, code, nextNode(all, parent)), aid: all.length + 1, parentid: folder.aid, jd: 1, initotal: 0,
      bastype: 'bank', bankaddress: '', bankaccountname: '', bankaccount: '', ...rest,
    }
    // Added at once, so that the next account is counted after it and can have it as its parent.
    all.push(account)
    return account.tnode
  }
  // Changes the known account itself, as `all` is a new list of the same objects. It therefore
  // needs no place in the result.
  all.find(account => account.code === '10101')!.initotal = 8_600
  add(CASH, '10102', '门市备用金', { initotal: 2_000 })
  add(BANK, '10201', '基本户（农商银行古林支行）', {
    initotal: 268_400.52, bankaddress: '农商银行古林支行', bankaccountname: '宁波禾顺五金日杂批发有限公司',
    bankaccount: '6200 0000 0000 1201',
  })
  add(BANK, '10202', '微信收款', { initotal: 12_380.6 })
  add(BANK, '10203', '支付宝', { initotal: 6_215.3 })
  const fee = { bastype: 'fee' } as const
  const fees = add(FEES_AND_INCOME, '401', '经营费用', { ...fee, isparent: 1 })
  // The position gives the code: 运输费 becomes 40101, 水电费 40104. `expenses` books by these codes, so
  // a name inserted in between would shift its costs to other accounts.
  for (const [at, name] of ['运输费', '房租', '工资', '水电费', '办公及杂费', '业务招待费'].entries()) {
    add(fees, `4010${at + 1}`, name, fee)
  }
  const income = { bastype: 'otherincome', jd: 0 } as const
  const incomes = add(FEES_AND_INCOME, '402', '其他收入', { ...income, isparent: 1 })
  for (const [at, name] of ['废品收入', '运费收入', '利息收入'].entries()) add(incomes, `4020${at + 1}`, name, income)
  // The caller appends the result to the known accounts, so those are cut off here.
  return all.slice(known.length)
}

/** Adds notices of the bills and, after midnight, the overview of each day since `since`. Notices of today are unread. */
function informOperators(company: Company, bills: Bill[], since: Date, now: Date) {
  const today = dayFrom(now, 0)
  for (const bill of bills) {
    const { billdate, createtime, billmoney } = bill.header
    // Posted bills of small amounts give no notice.
    if (isPosted(bill) && billmoney < 1500) continue
    // With `T` in place of the space, `Date` reads the text as local time. The last argument is 1
    // for bills from before today, which count as read.
    addBillNotice(company, bill, new Date(createtime.replace(' ', 'T')), billdate < dayText(today) ? 1 : 0)
  }
  for (let day = since; day < today; day = dayFrom(day, 1)) {
    const night = dayFrom(day, 1)
    // The overview of the 3rd is dated one second after midnight on the 4th. Yesterday's is thus a
    // notice of today and stays unread.
    addDayNotice(company, day, new Date(night.getTime() + 1000), night < today ? 1 : 0)
  }
}
