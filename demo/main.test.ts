// @vitest-environment node
import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { connect } from 'node:net'
import { createInterface } from 'node:readline'
import { fileURLToPath } from 'node:url'
import { io } from 'socket.io-client'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { dayFrom, dayText } from './dates'
import { signInTo } from './testing/testclient'

// In a process of its own: there, an error that nothing catches ends the service, as it would in a shop.
let service: ChildProcess
let url: string
let admin: Awaited<ReturnType<typeof signInTo>>

// The port isn't known beforehand: 0 lets the system pick a free one. So the address is read from
// what the service prints, and only then can anybody sign in.
beforeAll(async () => {
  // Standard output is piped because the address is read from it. Input is ignored, so the service
  // finds no terminal there and takes no commands.
  service = spawn(process.execPath, ['--import', 'tsx', 'demo/main.ts', '--port', '0', '--root', 'demo'], {
    cwd: fileURLToPath(new URL('..', import.meta.url)), stdio: ['ignore', 'pipe', 'ignore'], env: { ...process.env, TZ: '' },
  })
  for await (const line of createInterface({ input: service.stdout! })) {
    // The service prints an empty line before its address. A line without an address gives an
    // empty text, and the loop reads on.
    url = /http:\/\/localhost:\d+/.exec(line)?.[0] ?? ''
    if (url) break
  }
  admin = await signInTo(url, 'admin', 'tf123456')
})
afterAll(async () => {
  // Listening starts before the kill, so that the exit can't be missed. If the service has ended
  // already, `kill` returns false, and waiting for an exit would last forever.
  const ended = once(service, 'exit')
  if (service.kill()) await ended
})

test('the service keeps China\'s time, whatever the machine\'s is', async () => {
  const { data } = await admin.call('qx.erp.bll.cfg.oplogs.getoplogs', { conditionparam: {}, reportparam: { orders: 'modifytime desc' } })
  // The time comes as text without a zone. Read as +08:00, 09:30 is 01:30 UTC; a service that
  // wrote UTC would seem to be 480 minutes off, far more than the 15 allowed.
  const signedIn = new Date(`${data.datasource[0].modifytime.replace(' ', 'T')}+08:00`)
  expect(Math.abs(Date.now() - signedIn.getTime())).toBeLessThan(15 * 60_000)
})

/**
 * Valid JSON text of 40,000 characters: an empty list within 19,999 others.
 */
const nested = '['.repeat(20_000) + ']'.repeat(20_000)

/** Sends a call as text: these lists are nested too deeply to be written here, either. */
async function post(method: string, data: string) {
  const { s, tok } = admin.data
  const body = new URLSearchParams({ __postdata: data })
  return (await fetch(`${url}/api.qx?___method=${method}&s=${s}&tok=${tok}`, { method: 'POST', body })).json()
}

/** Sends an event as text from a phone that is signed in beside another one. */
async function emit(event: string) {
  // Both phones use the admin's session, so they join the same company, and the first can reach
  // the second by its id, which replaces OTHER.
  const phones = [io(url, { transports: ['websocket'] }), io(url, { transports: ['websocket'] })] as const
  // Waiting for each answer matters: before its login is handled, a phone belongs to no company,
  // and its messages are dropped.
  for (const phone of phones) await phone.emitWithAck('login', admin.data)
  // Written below the Socket.IO client, which would have to serialize the lists itself. The
  // leading 2 marks an event in Socket.IO's protocol.
  phones[0].io.engine.write(`2${event.replace('OTHER', phones[1].id!)}`)
  // Messages on one connection arrive in order, so an answer to this login shows that the service
  // has got past the event before it.
  await phones[0].emitWithAck('login', admin.data)
  for (const phone of phones) phone.close()
}

async function breakOff() {
  const connection = connect(Number(new URL(url).port), 'localhost')
  await once(connection, 'connect')
  // The path isn't Socket.IO's, so the service leaves this connection open and unanswered.
  connection.write('GET /other HTTP/1.1\r\nHost: localhost\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n')
  // The service must have seen the request before the connection ends.
  await admin.call('qx.product.getcurrentuserinfo')
  // A reset reaches the service as an error on the connection, which an ordinary end would not.
  connection.resetAndDestroy()
}

// Each row is a name and a request. What a request expects of its own reply is checked in the row;
// the call after it shows that the process still runs.
test.each([
  ['a template of nested lists', async () => {
    await post('qx.erp.bll.print.printmanager.saveprintcfg', `{"billtype":904,"cols":${nested}}`)
    expect(await post('qx.erp.bll.print.printmanager.getprintcfg', '{"billtype":904}')).toMatchObject({ type: 'error' })
  }],
  ['a refused bill of nested lists', async () => {
    const line = `{"gid":3,"muid":1,"mqty":1,"more":${nested}}`
    expect(await post('qx.erp.bll.bill.billbllmanager.submit', `{"billtype":604,"header":{"did":4,"cid":1,"soutid":1},"body0":{"datasource":[${line}]}}`)).toMatchObject({ type: 'error' })
  }],
  ['a sign-in without a text', () => emit('["login",{"s":{"toString":1,"valueOf":1}}]')],
  ['a message to nobody', () => emit('["send_to_client",{"event":"hello","to_client_id":{"toString":1}}]')],
  ['nested lists for one phone', () => emit(`["send_to_client",{"event":"hello","to_client_id":"OTHER","message":${nested}}]`)],
  ['nested lists for all phones', () => emit(`["send_to_profile",{"event":"hello","to_profileid":"10001","message":${nested}}]`)],
  ['a connection that breaks off while it asks for another protocol', breakOff],
  ['a code of a million digits and a letter', async () => {
    // The code ends in a letter, so there is no number to count on from: counting starts at 1,
    // which is appended to the whole code.
    const code = `${'1'.repeat(1_000_000)}a`
    expect((await admin.call('qx.erp.bll.bas.baseinfomanager.autocodenum', { code, repeatcount: 0 })).data.ret).toBe(`${code}1`)
  }],
  ['codes that are too long to be exact as numbers', async () => {
    const manager = (verb: string, payload: object) => admin.call(`qx.erp.bll.bas.baseinfomanager.${verb}`, payload)
    // As numbers these two are equal, because 2 to the power of 53 is the last point up to which
    // every whole number is exact.
    for (const code of ['9007199254740992', '9007199254740993']) {
      expect((await manager('add', { bastype: 'brand', data: { fullname: code, code: `P${code}` } })).type).toBe('normal')
    }
    // At most four digits may follow the P, so the long codes just added must not count as the
    // highest ones.
    expect((await manager('getnewcode', { bastype: 'brand' })).data.code).toMatch(/^P\d{1,4}$/)
    const goodsunit = [{ uid: 1, unitrate: 1 }]
    // Numbers of this size are 128 apart, so these codes, too, are equal as numbers.
    for (const code of ['691234567890123500', '691234567890123501']) {
      expect((await manager('add', { bastype: 'goods', data: { goodsinfo: { fullname: code, code }, goodsunit } })).type).toBe('normal')
    }
    // Counting on from 500 at the end, 501 is taken and 502 is free. Rounded numbers would miss
    // that.
    expect((await manager('autocodenum', { code: '691234567890123500', repeatcount: 0 })).data.ret).toBe('691234567890123502')
  }],
  ['a receipt with a long title whose signs have no width', async () => {
    const reportTitle = { title: 'x'.repeat(500_000), style: { 'font-size': '-1px' } }
    const { data } = await admin.call('qx.erp.bll.print.printmanager.submitprinttaskdata', { code: 604, isPos: true, isPreview: true, previewData: {}, reportTitle })
    expect((await fetch(`${url}/print/ticket?accesstoken=${data.token}`)).status).toBe(200)
  }],
  // Last, because without an end to the days it never answers again.
  ['a list of days up to one that there isn\'t', async () => {
    const now = new Date()
    // On the 15th, going back 15 days gives the last day of the month before; its first seven
    // characters are the year and month.
    const lastMonth = dayText(dayFrom(now, -now.getDate())).slice(0, 7)
    const condition = { pageid: 'kavrens_sale_order_statistics_list', begindate: '', enddate: `${lastMonth}-99` }
    await admin.call('qx.erp.bll.report.reportmanager.getdatalist', { conditionparam: condition })
  }],
])('the service goes on after %s', async (_, request) => {
  await request()
  expect((await admin.call('qx.product.getcurrentuserinfo')).type).toBe('normal')
})
