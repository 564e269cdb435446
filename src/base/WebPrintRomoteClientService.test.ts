/*
 * Drives the shared print client without a network: the socket methods of `BaseWebSocket` are
 * mocked, and the handlers that the client registers are kept in `handlers`. A test plays a
 * desktop program by calling such a handler. Both tests use the same client object, so its last
 * print answer carries over from the first to the second.
 */
import { expect, test, vi } from 'vitest'
import { config } from '@/core/config'
import { feedback } from '@/platform/feedback'
import { Request } from '@/services/request'
import { BaseWebSocket, type SocketPayload } from './BaseWebSocket'
import { WebPrintRomoteClientService as client } from './WebPrintRomoteClientService'

const handlers = new Map<string, (payload: SocketPayload) => void>()
const answer = (from_client_id: string, computername: string, ...printers: string[]) =>
  handlers.get('search_printer_reply')!({ from_client_id, message: { computername, printers } })

test('lists each printer name once, and sends a document to the computer that has the printer', () => {
  vi.spyOn(BaseWebSocket.prototype, 'registerEvent').mockImplementation((name, handler) => Boolean(handlers.set(name, handler)))
  const searched = vi.spyOn(BaseWebSocket.prototype, 'sendProfileMsg').mockReturnValue()
  const sent = vi.spyOn(BaseWebSocket.prototype, 'sendClientMsg').mockReturnValue()
  // Without a profile id `searchPrinters` would clear the list but send no search.
  config.setCurentUser({ userinfo: { CurrentProfileid: 10001 } })
  client.initData()
  expect(searched).toHaveBeenCalledExactlyOnceWith({ event: 'search_printer', message: {}, to_profileid: 10001 })
  answer('a', '前台', 'HP')
  answer('b', '仓库', 'GP-80', 'HP', 'Epson')
  // An answer without a message has no printer list and is skipped.
  handlers.get('search_printer_reply')!({ from_client_id: 'c' })
  const printers = client.getPrinters()
  // Computer b's HP is missing because a's HP was listed first.
  expect(printers.map(({ clientid, fullname }) => `${clientid} ${fullname}`)).toEqual(['a 前台-HP', 'b 仓库-GP-80', 'b 仓库-Epson'])

  void client.print(printers[1]!, '销售单', 'https://p.example/1')
  expect(sent).toHaveBeenCalledExactlyOnceWith({
    event: 'webprint_bill', to_client_id: 'b',
    message: { printurl: 'https://p.example/1', printtitle: '销售单', printername: 'GP-80' },
  })
  handlers.get('webprint_bill_reply')!({ message: { message: '已打印' } })
  expect(feedback.notice.text).toBe('已打印')

  // A new search replaces the list instead of emptying it, so the array fetched earlier keeps its
  // three printers.
  client.initData()
  answer('a', '前台', 'HP')
  expect(client.getPrinters()).toHaveLength(1)
  expect(printers).toHaveLength(3)
})

test('searches for a printer before each print, over a new connection if nobody answers, and gives up after a time', async () => {
  vi.useFakeTimers()
  vi.spyOn(BaseWebSocket.prototype, 'registerEvent').mockImplementation((name, handler) => Boolean(handlers.set(name, handler)))
  vi.spyOn(BaseWebSocket.prototype, 'sendProfileMsg').mockReturnValue()
  vi.spyOn(BaseWebSocket.prototype, 'sendClientMsg').mockReturnValue()
  Request.setToken('session', 'secret')
  let alive = true
  // While `alive` is false, a plain start does nothing, like a connection that broke unnoticed;
  // only a forced start searches again.
  const started = vi.spyOn(BaseWebSocket.prototype, 'startSocket').mockImplementation(function (this: BaseWebSocket, force) {
    if (alive || force) this.initData()
  })
  const find = (name: string) => client.findPrinter(({ printer }) => printer === name)

  const first = find('HP')
  // `findPrinter` runs up to its first wait when called, so it is already watching when this
  // answer arrives.
  answer('a', '前台', 'HP')
  expect((await first)!.clientid).toBe('a')

  alive = false
  const second = find('HP')
  // After 2000 ms with an empty list the second, forced search begins, and b answers that one.
  await vi.advanceTimersByTimeAsync(2000)
  answer('b', '前台', 'HP')
  expect((await second)!.clientid).toBe('b')
  expect(started.mock.calls).toEqual([[false], [false], [true]])

  // The answer left by the first test doesn't count, as the watch reacts only to a change; this
  // print ends as false after 20 seconds.
  const lost = client.print((await second)!, '', '')
  const none = find('HP')
  await vi.runAllTimersAsync()
  expect([await none, await lost]).toEqual([undefined, false])
})
