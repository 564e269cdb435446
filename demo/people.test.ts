// @vitest-environment node
import { expect, test } from 'vitest'
import { Sale } from './records/bills'
import { Enable, View } from './records/powers'
import { must, useBillDesk } from './testing/billdesk'

const desk = useBillDesk()

/**
 * For calls that have to succeed. Where a refusal is expected, the tests use desk.call and read
 * the type or message of the reply themselves.
 */
const manager = (verb: string, payload: object) => must(desk.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, payload))

test('a customer gets the price of their level, also after the level changes', async () => {
  const { did } = await manager('add', { bastype: 'customer', data: { fullname: '阿强五金', dealertypeid: 3 } })
  const { units: [unit] } = desk.goods('羊角锤')
  // A function, so that the price is asked for anew after the level has changed.
  const offered = async () => {
    const { datasource } = await must(desk.call('qx.erp.bll.bas.goods.searchgoodswithfullinfo', {
      conditionparam: { searchkey: '羊角锤', did, billtype: Sale }, reportparam: { pagerow: 1 },
    }))
    return datasource[0].price
  }
  expect(await offered()).toBeCloseTo(unit!.presaleprice * 0.95, 2)
  // This changes the base price as well as the discount: with salepricetype 1 the level counts
  // from the retail price, so half of that is expected below, not half of the presale price.
  await manager('modify', { bastype: 'customertype', data: { dealertypeid: 3, fullname: 'VIP客户', salepricetype: '1', discount: '0.5' } })
  expect(await offered()).toBeCloseTo(unit!.retailprice / 2, 2)
})

// Each row holds the decimals, the presale price, the level's discount and the expected price.
// 12.5 × 0.95 is 11.875, which becomes 11.88 with two decimals and stays as it is with three. The
// rows with a discount of 1 check that a price within its decimals isn't cut.
test.each([
  [2, 1.25, 1, 1.25], [2, 12.5, 0.95, 11.88], [3, 1.255, 1, 1.255], [3, 12.5, 0.95, 11.875], [4, 1.2555, 1, 1.2555], [4, 1.26, 0.97, 1.2222],
])('with %i decimals, a price of %d at a level of %d is %d', async (places, presaleprice, discount, price) => {
  desk.company.settings.PricePrecision = places
  desk.company.levels.find(({ dealertypeid }) => dealertypeid === 3)!.discount = discount
  const { gid, units: [unit] } = desk.goods('羊角锤')
  unit!.presaleprice = presaleprice
  const { did } = await manager('add', { bastype: 'customer', data: { fullname: '阿强五金', dealertypeid: 3 } })
  const { pricelist } = await must(desk.call('qx.erp.bll.bas.goods.getgoodspricelist', { did, billtype: Sale, goods: [{ gid, uid: unit!.uid }] }))
  // The list is keyed by product, unit and three more parts, which are 0 here. The comparison is
  // exact, because a remainder such as 11.8750001 would be an error in itself.
  expect(pricelist[`${gid}_${unit!.uid}_0_0_0`].price).toBe(price)
})

test.each(['store', 'unit'])('records of the kind %s that come without a code each get the next one', async (bastype) => {
  const codes: string[] = []
  // The records are added one after the other, since the second code depends on the first being
  // stored.
  for (const fullname of ['甲', '乙']) codes.push((await manager('add', { bastype, data: { fullname } })).code)
  // Only the last three digits are compared, so the test doesn't depend on what the codes of a
  // kind begin with.
  expect(Number(codes[1]!.slice(-3)) - Number(codes[0]!.slice(-3))).toBe(1)
})

test.each([['customer', 'did'], ['supplier', 'did'], ['clerk', 'cid'], ['unit', 'uid']])('a name counts as repeated only within its own kind of records: %s', async (bastype, key) => {
  const fullname = '小李'
  // The id of a record can be passed along as own, as when an existing record is edited. It is
  // then not counted as a repetition of itself.
  const isRepeat = async (own = {}) => (await manager('checknamerepeat', { bastype, fullname, ...own })).isrepeat
  const others = ['customer', 'supplier', 'clerk', 'unit'].filter(other => other !== bastype)
  // The name is first given to the three other kinds, so the first answer is false only if the
  // check keeps to its own kind.
  for (const other of others) await manager('add', { bastype: other, data: { fullname } })
  expect(await isRepeat()).toBe(false)
  const row = await manager('add', { bastype, data: { fullname } })
  expect(await isRepeat()).toBe(true)
  expect(await isRepeat({ [key]: row[key] })).toBe(false)
})

test('a customer or supplier with an open balance is not deleted', async () => {
  // What a customer owes is in arini, what is owed to a supplier in apini, so each kind is tried
  // with its own field.
  for (const [bastype, balance] of [['customer', { arini: '950.5' }], ['supplier', { apini: '950.5' }]] as const) {
    const { did } = await manager('add', { bastype, data: { fullname: '阿强五金', ...balance } })
    // Deleting is a call of setenable with flag 1. The same call is made twice: refused while
    // 950.5 is open, accepted once the balances are 0.
    const remove = () => desk.call('qx.erp.bll.bas.baseinfomanager.setenable', { bastype, data: { did, flag: 1 } })
    expect((await remove()).msg).toContain('未结清')
    await manager('modify', { bastype, data: { did, fullname: '阿强五金', arini: 0, apini: 0 } })
    await must(remove())
  }
})

test('an opening balance that is no number is refused, and changes nothing', async () => {
  const { did } = await manager('add', { bastype: 'customer', data: { fullname: '阿强五金', dealertypeid: 3, arini: '950.5' } })
  // The name in this call is valid and differs from the stored one. If fields were written before
  // all of them were checked, the new name would remain after the refusal.
  const reply = await desk.call('qx.erp.bll.bas.baseinfomanager.modify', { bastype: 'customer', data: { did, fullname: '强哥五金', arini: '1,200' } })
  expect(reply).toMatchObject({ type: 'error', msg: '“1,200”不是有效的数字' })
  // The balance was sent as the text '950.5' and is stored as a number.
  expect(desk.company.dealers.find(row => row.did === did)).toMatchObject({ fullname: '阿强五金', arini: 950.5 })
})

test('a power taken from a post is refused to its operators at once, and nobody grants a power that they lack', async () => {
  const clerk = await desk.signIn('sales', 'xs123456')
  const sale = () => clerk.call('qx.erp.bll.bill.billbllmanager.save', desk.document(Sale, '海曙区老王五金店', [desk.line('羊角锤', 1, 19.8)]))
  // The caller is a parameter, so the same change can be tried by the desk's operator and by the
  // clerk, whose post is role 2.
  const set = (call: typeof clerk.call, checked: boolean) => call('qx.erp.bll.Cfg.RolePower.SaveRolePower', {
    roleid: 2, power: [{ billtype: Sale, powers: [{ powertypeid: Enable, checked }] }],
  })
  await must(sale())
  await must(set(desk.call, false))
  // The clerk is still signed in from before the change. The refusal shows that powers are looked
  // up at each call and not kept from the sign-in.
  expect(await sale()).toMatchObject({ type: 'nopower_error' })
  // The clerk may now maintain posts, so the refusal that follows can only come from the power for
  // sales that the clerk lacks.
  desk.company.roles.find(({ roleid }) => roleid === 2)!.powers[90] = [Enable]
  expect(await set(clerk.call, true)).toMatchObject({ type: 'nopower_error' })
  await must(set(desk.call, true))
  await must(sale())
})

test('the member of staff as whom visitors try the system has no password, and can be saved all the same', async () => {
  // The hash is taken out of the record, so the call below sends the other fields without it.
  const { passwordhash, ...visitor } = desk.company.staff.find(({ username }) => username === 'demo')!
  expect(passwordhash).toBe('')
  await must(desk.call('qx.erp.bll.bas.baseinfomanager.modify', { bastype: 'clerk', data: { ...visitor, memo: '夜班' } }))
})

test('operators who maintain the staff give nobody more powers than they have, and take over no login that has more', async () => {
  const clerk = await desk.signIn('sales', 'xs123456')
  const [own, keeper, buyer, manager] = [3, 5, 7, 2].map(cid => desk.company.staff.find(row => row.cid === cid)!)
  // With this the clerk's own post may maintain staff, and what is refused below is refused for
  // the content of the change.
  desk.company.roles.find(({ roleid }) => roleid === 2)!.powers[90] = [View, Enable]
  // The clerk is limited to bills of their own making. Setting this back to 0, as tried below,
  // would widen their own view.
  own!.scope_bill_creator = 1
  // Sends the whole record with the change laid over it, as a form would, and tells whether it was
  // accepted.
  const save = async (staff: object | undefined, change: object) => {
    const { type } = await clerk.call('qx.erp.bll.bas.baseinfomanager.modify', { bastype: 'clerk', data: { ...staff, ...change } })
    return type === 'normal'
  }
  expect(await save(own, { memo: '夜班' })).toBe(true)
  expect(await save(own, { roles: '2,5' })).toBe(false)
  expect(await save(own, { scope_bill_creator: 0 })).toBe(false)
  // A memo gives nobody a power, so it may be changed even for a colleague with other powers. A
  // new password would let the clerk sign in as that colleague.
  expect(await save(keeper, { memo: '夜班' })).toBe(true)
  expect(await save(keeper, { pwd: 'mine' })).toBe(false)
  expect(await save(buyer, { username: 'wumin', pwd: 'mine' })).toBe(false)
  // The same login is accepted once the call also brings the buyer down to the clerk's own post
  // and limit.
  expect(await save(buyer, { username: 'wumin', pwd: 'mine', roles: '2', scope_bill_creator: 1 })).toBe(true)
  expect(await save(manager, { roles: '2', pwd: 'mine' })).toBe(false)
})

test('operators limited to their own bills find no others, neither in lists nor by id', async () => {
  const clerk = await desk.signIn('sales', 'xs123456')
  // Both bills have the same content, so who saved them is what tells them apart.
  const document = () => desk.document(Sale, '海曙区老王五金店', [desk.line('羊角锤', 1, 19.8)])
  const { billid } = await must(desk.bill('save', document()))
  const own = await must(clerk.call('qx.erp.bll.bill.billbllmanager.save', document()))
  const seen = async () => {
    // A page of 999 rows keeps a bill from being missed just because it is on a later page.
    const { datasource } = await must(clerk.call('qx.erp.bll.report.reportmanager.getdatalist', {
      conditionparam: { pageid: 'sale_order_track_all', begindate: '2026-12-25', status: '10' }, reportparam: { pagerow: 999 },
    }))
    return datasource.map((row: { billid: number }) => row.billid)
  }
  // Without the limit the clerk sees both bills, so the later absence of one is due to the limit.
  expect(await seen()).toEqual(expect.arrayContaining([billid, own.billid]))
  desk.company.staff.find(({ username }) => username === 'sales')!.scope_bill_creator = 1
  // Needed beside the next check, which an empty list would pass too.
  expect(await seen()).toContain(own.billid)
  expect(await seen()).not.toContain(billid)
  expect((await clerk.call('qx.erp.bll.bill.billbllmanager.getfulldata', { billid, billtype: Sale })).type).toBe('error')
})
