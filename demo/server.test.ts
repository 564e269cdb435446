// @vitest-environment node
import { mkdtemp, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { io } from 'socket.io-client'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { dayText } from './dates'
import { Posted, Sale, SaleReturn } from './records/bills'
import { startDemo } from './server'
import { postTo, signInTo, type Reply } from './testing/testclient'

/**
 * The service reads this variable through a closure, so assigning it moves the service's clock.
 * Months count from 0, which makes 11 December.
 */
let now = new Date(2026, 11, 25, 15, 30)
/**
 * Collects what the service says; the registration test reads the text message from it.
 */
const told: string[] = []
let service: Awaited<ReturnType<typeof startDemo>>

// One service runs for all tests. Port 0 lets the system pick a free port, so requests must go to
// `service.url`.
beforeAll(async () => {
  const root = await mkdtemp(join(tmpdir(), 'demo-'))
  await writeFile(join(root, 'index.html'), '<h1>client</h1>')
  service = await startDemo({ port: 0, root, now: () => now, say: text => told.push(text) })
})
afterAll(() => service.close())
// Brings back the records but not the clock: a test that depends on the day has to set `now`
// itself.
beforeEach(() => service.demo.reset())

/**
 * Calls without a session; `signIn` and `admin` give a `call` that belongs to one.
 */
const post = (method: string, data?: object) => postTo(service.url, method, data)
const signIn = (username: string, pwd: string) => signInTo(service.url, username, pwd)
const admin = () => signIn('admin', 'tf123456')

/**
 * The smallest request a list takes here. Pages count from 0, and what a test passes overrides the
 * defaults.
 */
const list = (bastype: string, condition: object = {}, paging: object = {}) => ({
  conditionparam: { bastype, showtree: false, showstop: false, showstopstatus: '2', keywords: '', ...condition },
  reportparam: { pagerow: 20, pagenumber: 0, parid: 0, ...paging },
})
const names = (reply: Reply) => reply.data.datasource.map((row: { fullname: string }) => row.fullname)

test('after signing out, calls answer that the session has ended', async () => {
  // A failed login is told by `data.type`, inside the reply, and not by the type of the reply
  // itself.
  expect((await post('qx.product.login', { username: 'admin', pwd: 'wrong' })).data.type).toBe('error')
  const { call, data: { pwdsign } } = await admin()
  // The name is written in mixed case here and in lower case below, so this also checks that case
  // doesn't matter.
  expect((await call('QX.Product.GetCurrentUserInfo')).data.userinfo.IsAdministrator).toBe(true)
  expect((await call('qx.erp.bll.api.messageserver.getloginstatus', { pwdsign })).data.online).toBe(true)
  expect(await call('qx.erp.nothing')).toMatchObject({ type: 'error', msg: '未知方法 qx.erp.nothing' })

  await call('qx.product.logout')
  expect((await call('qx.product.getcurrentuserinfo')).type).toBe('logoff')
  expect((await call('qx.erp.bll.api.messageserver.getloginstatus', { pwdsign })).data.online).toBe(false)
})

test('a changed password voids the sign-in kept on every phone', async () => {
  // Two sessions of the same operator: one changes the password, and the other must end as well.
  const [phone, other] = [await admin(), await admin()]
  await phone.call('qx.erp.bll.sysconfig.resetpwd', { oldpwd: 'tf123456', pwd: 'new' })
  const status = await phone.call('qx.erp.bll.api.messageserver.getloginstatus', { pwdsign: phone.data.pwdsign })
  expect(status.data).toEqual({ online: false, changedpwd: true })
  expect((await other.call('qx.product.getcurrentuserinfo')).type).toBe('logoff')
  expect((await signIn('admin', 'new')).data.type).toBe('success')
})

test('a phone registers with the code sent to it and starts with an empty company', async () => {
  const cellphone = '13900000000'
  const { data: { smscode_s } } = await post('qx.product.getsms', { cellphone, type: 'register' })
  // The code itself is read from the message; the reply to the request provides `smscode_s`, which
  // has to be sent back with it.
  const smscode = /验证码 (\d+)/.exec(told.at(-1)!)![1]!
  const account = { cellphone, smscode_s, password: 'abc' }
  // The wrong code must differ from the real one, so "1" is used in case the real one happens to
  // be "000000".
  expect((await post('qx.product.MRegister', { ...account, smscode: smscode === '000000' ? '1' : '000000' })).type).toBe('error')
  expect((await post('qx.product.MRegister', { ...account, smscode })).data.success).toBe(true)

  const { call } = await signIn(cellphone, 'abc')
  expect(names(await call('qx.erp.bll.bas.store.search', list('store')))).toEqual(['默认仓库'])
  expect((await call('qx.erp.bll.bas.customer.getlist', list('customer'))).data.rowcount).toBe(0)
})

test('posts decide what an operator sees and may change', async () => {
  const sales = await signIn('sales', 'xs123456')
  const stock = await signIn('13800001005', 'ck123456')
  // `toMatchObject` accepts this matcher, so the message only has to mention the permission.
  const refused = { type: 'nopower_error', msg: expect.stringContaining('权限') }

  expect((await sales.call('qx.erp.bll.bas.customer.getlist', list('customer'))).type).toBe('normal')
  expect(await sales.call('qx.erp.bll.bas.baseinfomanager.getlist', list('supplier'))).toMatchObject(refused)
  // A list that the operator may open isn't refused because of one column: the purchase price is
  // masked instead.
  expect((await sales.call('qx.erp.bll.bas.baseinfomanager.getlist', list('goods'))).data.datasource[0].prebuyprice).toBe('**')
  expect(await stock.call('qx.erp.bll.bas.customer.getlist', list('customer'))).toMatchObject(refused)
  expect((await stock.call('qx.erp.bll.bas.baseinfomanager.getlist', list('store'))).type).toBe('normal')
  // Being allowed to list stores doesn't include changing products.
  const goods = { bastype: 'goods', data: { gid: 3, flag: 1 } }
  expect(await stock.call('qx.erp.bll.bas.baseinfomanager.setenable', goods)).toMatchObject(refused)
})

test('lists are filtered, ordered and paged', async () => {
  const { call } = await admin()
  const search = (condition: object, paging: object) =>
    call('qx.erp.bll.bas.customer.getlist', list('customer', { root: '00001', ...condition }, paging))

  // Two pages of 8 in the same order. 16 different ids below prove that the pages neither overlap
  // nor fall short.
  const first = await search({ cid: '3' }, { pagerow: 8, orders: 'artotal desc' })
  const second = await search({ cid: '3' }, { pagerow: 8, pagenumber: 1, orders: 'artotal desc' })
  const rows = [...first.data.datasource, ...second.data.datasource]
  expect(new Set(rows.map(row => row.did)).size).toBe(16)
  expect(rows.every(row => row.defaultclerk === 3)).toBe(true)
  // `map` makes a new array for the sort, so the order of `rows` itself is still what gets
  // checked.
  expect(rows.map(row => row.artotal)).toEqual(rows.map(row => row.artotal).sort((a, b) => b - a))
  // `rowcount` covers all matches, not just the 16 rows fetched.
  expect(second.data.rowcount).toBeGreaterThan(16)
  expect(names(await search({ keywords: '五金批发' }, {}))).toEqual(['舟山定海金达五金批发'])
})

test('a store is added, renamed, deleted and restored; a reset removes it', async () => {
  const { call } = await admin()
  const manager = (verb: string, payload: object) =>
    call(`qx.erp.bll.bas.baseinfomanager.${verb}`, { bastype: 'store', ...payload })
  const stores = async (showstopstatus: string) =>
    names(await call('qx.erp.bll.bas.baseinfomanager.getlist', list('store', { showstopstatus })))

  // The new record is based on the blank one, which brings the next free code with it.
  const blank = (await manager('getnewcode', { data: { parentid: '' } })).data
  const { data: added } = await manager('add', { data: { ...blank, fullname: '新仓' } })
  expect(added).toMatchObject({ code: '007', fullname: '新仓', flag: 0 })
  // With `sid` 0 the name counts as taken; with the store's own `sid` it doesn't, so saving a
  // store under its present name remains possible.
  expect((await manager('checknamerepeat', { fullname: '新仓', sid: 0 })).data.isrepeat).toBe(true)
  expect((await manager('checknamerepeat', { fullname: '新仓', sid: added.sid })).data.isrepeat).toBe(false)

  await manager('modify', { data: { ...added, fullname: '二号仓', memo: '靠码头' } })
  expect((await manager('getone', { data: { sid: added.sid } })).data.detail).toMatchObject({ fullname: '二号仓', memo: '靠码头' })

  // Deleting only sets `flag`. The status "2" lists stores in use and "1" the deleted ones, so the
  // store moves from one list to the other and back.
  await manager('setenable', { data: { ...added, flag: 1 } })
  expect(await stores('2')).not.toContain('二号仓')
  expect(await stores('1')).toContain('二号仓')
  await manager('setenable', { data: { ...added, flag: 0 } })
  expect(await stores('2')).toContain('二号仓')
  // A store that still holds stock refuses to be deleted and says why.
  expect(await manager('setenable', { data: { sid: 1, flag: 1 } })).toMatchObject({ type: 'error', msg: '“总仓”还有库存，不能删除' })

  service.demo.reset()
  // The reset ends sessions too, so the check below needs a new sign-in.
  expect((await call('qx.product.getcurrentuserinfo')).type).toBe('logoff')
  const again = await admin()
  expect(names(await again.call('qx.erp.bll.bas.store.search', list('store')))).not.toContain('二号仓')
})

// The second time is 30 seconds into a new year, when a day has hardly begun and must still have
// bills.
test.each([new Date(2026, 11, 25, 15, 30), new Date(2027, 0, 1, 0, 0, 30)])('the sales figures of %s are those of that day\'s bills', async (time) => {
  now = time
  // Needed again after the clock is set, because the reset before the test ran with the earlier
  // time.
  service.demo.reset()
  const today = dayText(now)
  const { call } = await admin()
  const { data } = await call('qx.erp.bll.report.reportmanager.getdatalist', {
    conditionparam: { pageid: 'kavrens_sale_order_statistics', begindate: today, enddate: today }, reportparam: {},
  })
  const bills = service.demo.company.bills
    .filter(({ header }) => [Sale, SaleReturn].includes(header.billtype) && header.status === Posted && header.billdate === today)
  // Added up in whole cents, since 19.99 * 100 is slightly below 1999 in floating point. Returns
  // are subtracted from the money, but they count as bills in `salecount`.
  const fen = bills.reduce((sum, { header }) => sum + Math.round(header.discountmoney * 100) * (header.billtype === Sale ? 1 : -1), 0)
  // Without this, a day with no bills would pass by comparing 0 with 0.
  expect(bills.length).toBeGreaterThan(0)
  expect(data.sumdatasource).toMatchObject({ salecount: bills.length, totalmoney: fen / 100 })
})

test('a new day brings its own sales and leaves yesterday\'s records and sign-ins alone', async () => {
  now = new Date(2026, 11, 25, 15, 30)
  service.demo.reset()
  const { call } = await admin()
  await call('qx.erp.bll.bas.baseinfomanager.add', { bastype: 'store', data: { fullname: '新仓' } })
  const salesOf = async (day: string) => (await call('qx.erp.bll.report.reportmanager.getdatalist', {
    conditionparam: { pageid: 'kavrens_sale_order_statistics', begindate: day, enddate: day }, reportparam: {},
  })).data.sumdatasource
  const yesterday = await salesOf('2026-12-25')

  // Only the clock moves, five seconds past midnight. There is no reset, so the same session and
  // records have to carry on.
  now = new Date(2026, 11, 26, 0, 0, 5)
  const today = await salesOf('2026-12-26')
  expect(today.salecount).toBeGreaterThan(0)
  // Asking again must not add further bills to the new day.
  expect(await salesOf('2026-12-26')).toEqual(today)
  expect(await salesOf('2026-12-25')).toEqual(yesterday)
  expect(names(await call('qx.erp.bll.bas.store.search', list('store')))).toContain('新仓')
})

test('a notice reaches only phones that signed in, and stays in the message centre', async () => {
  const { call, data: { s, tok } } = await admin()
  // Messages with `flag` 0 are the unread ones; the large page is meant to hold them all.
  const unread = async () => (await call('qx.erp.bll.api.messageserver.getmessagelist', { reportparam: { pagerow: 10000 } }))
    .data.datasource.filter((message: { flag: number }) => message.flag === 0).length
  const before = await unread()

  const [phone, stranger] = [io(service.url, { transports: ['websocket'] }), io(service.url, { transports: ['websocket'] })]
  const overheard: unknown[] = []
  stranger.onAny(event => overheard.push(event))
  // This socket has the right `s` but a wrong `tok`. Waiting for both acknowledgements makes sure
  // that the logins are dealt with before the notice goes out.
  await stranger.emitWithAck('login', { s, tok: 'guessed' })
  await phone.emitWithAck('login', { s, tok })
  // The listener has to be in place before `notify`, or the event could be missed.
  const notice = new Promise<{ message: string }>(resolve => phone.once('billmessage', resolve))
  service.demo.notify('mallorder_submit')
  expect(JSON.parse((await notice).message).datasource[0].msgtype).toBe('mallorder_submit')
  expect(await unread()).toBe(before + 1)
  // Checked after the signed-in phone has received the notice, so the event has been sent by then.
  expect(overheard).toEqual([])
  phone.close()
  stranger.close()
})

// A row holds the words for the title, the method to call, the change that should end the session,
// and the change that takes it back.
test.each([
  ['deleted', 'setenable', { flag: 1 }, { flag: 0 }],
  ['without a login', 'modify', { username: '' }, { username: 'sales', pwd: 'xs123456' }],
])('the session and the socket of an operator who is %s end for good, those of others go on', async (_, verb, change, undo) => {
  const [boss, clerk] = [await admin(), await signIn('sales', 'xs123456')]
  const staff = service.demo.company.staff.find(({ username }) => username === 'sales')!
  // The change is spread last, so it overrides the fields that identify the clerk if they share a
  // name.
  const set = (data: object) => boss.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, { bastype: 'clerk', data: { cid: staff.cid, fullname: staff.fullname, ...data } })
  const isSignedIn = async ({ call }: typeof boss) => (await call('qx.product.getcurrentuserinfo')).type === 'normal'
  const phones = [io(service.url, { transports: ['websocket'] }), io(service.url, { transports: ['websocket'] })] as const
  await phones[0].emitWithAck('login', boss.data)
  await phones[1].emitWithAck('login', clerk.data)

  // Set up before the change, because the disconnect may arrive earlier than the reply to it.
  const ended = new Promise(resolve => phones[1].once('disconnect', resolve))
  expect((await set(change)).type).toBe('normal')
  await ended
  // Only the clerk is signed out; the session and the socket of the administrator stay.
  expect([await isSignedIn(boss), await isSignedIn(clerk), phones[0].connected]).toEqual([true, false, true])

  expect((await set(undo)).type).toBe('normal')
  // Taking the change back doesn't revive the old session, but a new sign-in works again.
  expect([await isSignedIn(clerk), await isSignedIn(await signIn('sales', 'xs123456'))]).toEqual([false, true])
  for (const phone of phones) phone.close()
})

test('files are served from their folder only, and uploads from memory', async () => {
  expect(await (await fetch(service.url)).text()).toBe('<h1>client</h1>')
  // The slashes are encoded because `fetch` resolves plain ".." parts itself and would send a
  // different path.
  expect((await fetch(`${service.url}/..%2f..%2fetc/passwd`)).status).toBe(404)

  const { data: { s, tok } } = await admin()
  const body = new FormData()
  body.append('file', new File(['picture'], '门头.png', { type: 'image/png' }))
  // An upload carries the session in the address, as its body is the form with the file.
  const upload = await fetch(`${service.url}/api.qx?___method=fileupload&s=${s}&tok=${tok}`, { method: 'POST', body })
  // The address is split off and tested by fetching the content back from it.
  const { url, ...file } = await upload.json() as { url: string }
  expect(file).toMatchObject({ filename: '门头.png', md5: '5456fc54c74a297ce994998c2873b370' })
  expect(await (await fetch(url)).text()).toBe('picture')
})
