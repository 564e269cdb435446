/*
 * Tests the notice client together with the real `BaseWebSocket`, on fake sockets in place of the
 * socket library. Each call of `io` adds a `FakeSocket` to `sockets`; a test waits for it with
 * `opened`, plays the server through `receive` and `acknowledge`, and reads `sent` and `closed`.
 * The connection is shared by the client instances, so it has to be stopped after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { idle } from '@/platform/pages'
import { settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { tools } from '@/device/tools'
import { BaseWebSocket } from './BaseWebSocket'
import { messageClientService } from './messageClientService'

type Listener = (...args: unknown[]) => void

class FakeSocket {
  listeners = new Map<string, Listener[]>()
  sent: unknown[][] = []
  closed = false
  /** Whether it tries to connect again by itself. */
  active = true

  on(name: string, listener: Listener) {
    this.listeners.set(name, [...this.listeners.get(name) ?? [], listener])
  }

  /**
   * Drops the listeners of every event, whatever the arguments, and returns the socket for
   * chaining.
   */
  off() {
    this.listeners.clear()
    return this
  }

  hasListeners = (name: string) => this.listeners.has(name)
  emit = (...args: unknown[]) => void this.sent.push(args)
  close = () => void (this.closed = true)

  receive(name: string, ...args: unknown[]) {
    this.listeners.get(name)?.forEach(listener => listener(...args))
  }

  get logins() {
    return this.sent.filter(([name]) => name === 'login')
  }

  /**
   * Confirms the latest sign-in by calling the callback sent as the third part of `login`. It
   * needs a login to have been sent.
   */
  acknowledge() {
    (this.logins.at(-1)![2] as Listener)({})
  }
}

/**
 * Vitest moves `vi.mock` above the imports, so the list that its factory uses must be hoisted too.
 */
const sockets = vi.hoisted(() => [] as unknown[]) as FakeSocket[]
vi.mock('socket.io-client', () => ({
  io: () => {
    sockets.push(new FakeSocket())
    return sockets.at(-1)
  },
}))

/**
 * Waits until exactly `count` sockets have been created in this test, closed ones included, and
 * returns the last of them.
 */
async function opened(count: number): Promise<FakeSocket> {
  await vi.waitFor(() => expect(sockets).toHaveLength(count), { interval: 1 })
  return sockets[count - 1]!
}

/**
 * The socket is connected here, but its sign-in is not yet acknowledged.
 */
async function connectedClient() {
  const client = new messageClientService()
  client.start()
  const socket = await opened(1)
  socket.receive('connect')
  return { client, socket }
}

/**
 * The rows travel as JSON text inside `message`, and only the first row's type decides the sound.
 */
const billNotice = (...msgtypes: string[]) => ({ message: JSON.stringify({ datasource: msgtypes.map(msgtype => ({ title: '', msgtype })) }) })

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(tools, 'playMusic').mockReturnValue()
  vi.spyOn(tools, 'speak').mockReturnValue()
})

afterEach(() => {
  new BaseWebSocket().stop()
  // Emptied in place, because the mocked `io` pushes to this same array.
  sockets.length = 0
})

test('signs in with the session and announces each notice once, however often pages start it', async () => {
  Request.setToken('session', 'token')
  const { client, socket } = await connectedClient()
  expect(socket.logins).toEqual([['login', { s: 'session', tok: 'token' }, expect.any(Function)]])
  socket.acknowledge()
  client.start()
  new messageClientService().start()

  socket.receive('billmessage', billNotice('mallorder_submit', 'manage_submit'))
  // The first row gives 'alter_shop'; the second row's 'manage_submit' is not announced. One call
  // also shows that registering the handlers from two methods doesn't double a notice.
  expect(tools.playMusic).toHaveBeenCalledExactlyOnceWith('alter_shop')
  expect(tools.speak).not.toHaveBeenCalled()
  socket.receive('message', { msgtype: 'mallorder_submit' })
  expect(tools.speak).toHaveBeenCalledExactlyOnceWith('您有新的商城订单!')
  expect(sockets).toHaveLength(1)
  expect(socket.logins).toHaveLength(1)
})

test('ignores notices without a known type', async () => {
  const { socket } = await connectedClient()
  // 'null' parses to no object and the empty list has no first row. 'toString' would find an
  // inherited function in a plain object, but not in the `Map` of sounds.
  for (const payload of [undefined, {}, { message: 'null' }, { message: '<html>' }, { message: '{"datasource":[]}' }, billNotice('toString')]) {
    socket.receive('billmessage', payload)
  }
  expect(tools.playMusic).not.toHaveBeenCalled()
})

test('a start replaces a pending connection, and a forced start also an open one', async () => {
  const client = new messageClientService()
  client.start()
  const pending = await opened(1)
  // The first socket never received 'connect', so an ordinary start may replace it.
  client.start()
  const open = await opened(2)
  open.receive('connect')
  expect(pending.closed).toBe(true)
  client.start(true)
  const latest = await opened(3)
  expect(open.closed).toBe(true)
  expect(latest.closed).toBe(false)
})

test('late events of a replaced connection have no effect', async () => {
  const { client, socket: old } = await connectedClient()
  client.start(true)
  const socket = await opened(2)
  old.receive('connect')
  old.receive('connect_error', new Error())
  // This callback was handed over with the login, so removing listeners can't silence it; the
  // client has to ignore it by itself.
  old.acknowledge()
  expect(socket).toMatchObject({ closed: false, sent: [] })
  // The new socket hasn't connected yet, so a late event of the old one must not register the
  // notices on it.
  expect(socket.hasListeners('message')).toBe(false)
})

test('any instance closes the connection, even while the socket library is being loaded', async () => {
  const { client, socket } = await connectedClient()
  new BaseWebSocket().stop()
  expect(socket.closed).toBe(true)
  const message = { event: 'search_printer', message: {}, to_profileid: 1 }
  client.sendProfileMsg(message)
  expect(message).toHaveProperty('type', 1)
  // The message got its `type`, but nothing was emitted: the one entry is the earlier login.
  expect(socket.sent).toHaveLength(1)
  expect(client.registerEvent('message', () => {})).toBe(false)

  client.start()
  // The start is still waiting at this point and must notice the stop before it opens a socket.
  client.stop()
  // The start waits for these two before it opens a socket.
  await idle()
  await import('socket.io-client')
  await settled()
  // Still only the first socket, which was closed above.
  expect(sockets).toHaveLength(1)
})

test('the connection ends with the session, however that ends', async () => {
  Request.setToken('session', 'token')
  const { socket } = await connectedClient()
  Request.clearToken()
  expect(socket.closed).toBe(true)
})

test.each([
  ['a failed attempt', (socket: FakeSocket) => socket.receive('connect_error', new Error())],
  ['the server ending the connection', (socket: FakeSocket) => {
    // A socket that the server disconnected doesn't retry by itself, so the next start has to open
    // another.
    socket.active = false
    socket.receive('disconnect')
  }],
])('after %s the next start connects anew', async (_name, fail) => {
  const { client, socket } = await connectedClient()
  fail(socket)
  client.start()
  await opened(2)
})
