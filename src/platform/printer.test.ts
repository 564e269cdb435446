/*
 * Runs the web printer against a fake Bluetooth device that records what it is sent. Each test
 * stubs the navigator first and loads the modules afterwards, because the print plugin registers
 * itself on import, and only if Bluetooth is there.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { BluetoothPlugin } from './bluetooth'
import type { PrintPlugin } from './printer'

/** The pieces of data that reached the receipt printer. An empty one stands for the end of the connection. */
let pieces: number[][]
const target = (write: boolean) => ({
  properties: { write, writeWithoutResponse: false },
  writeValueWithResponse: async (bytes: Uint8Array) => {
    // Without this delay, two prints that run into each other could pass unnoticed; with it, their
    // pieces would mix.
    await new Promise(resolve => setTimeout(resolve))
    pieces.push([...bytes])
  },
})
const device = {
  id: 'p1',
  name: 'GP-58',
  gatt: {
    connect: async () => ({
      getPrimaryServices: async () => [{ getCharacteristics: async () => [target(false), target(true)] }],
      disconnect: () => pieces.push([]),
    }),
  },
}

async function plugins() {
  const { findPlugin } = await import('./plugins')
  await import('./printer')
  return { bluetooth: findPlugin<BluetoothPlugin>('bluetooth')!, printer: findPlugin<PrintPlugin>('print')! }
}

beforeEach(() => {
  pieces = []
  // The plugin registry lives in a module, so without this the second test would still find the
  // first one's plugins.
  vi.resetModules()
})

test('writes Chinese text to the chosen Bluetooth printer, and disconnects only after the last print', async () => {
  vi.stubGlobal('navigator', { userAgent: '', bluetooth: { getAvailability: async () => true, requestDevice: async () => device } })
  const { bluetooth, printer } = await plugins()
  const connected = (deviceId: string) => new Promise(resolve => printer.connect({ deviceId }, resolve))
  expect(await connected('p1')).toBe(false)
  await bluetooth.startDiscovery(() => {})
  expect(await bluetooth.getDevices()).toEqual([{ deviceId: 'p1', name: 'GP-58' }])
  expect(await connected('p1')).toBe(true)

  const text = '合计:１２．５０ 得力A4复印纸×2包☃\n'
  // Neither print is awaited: the close queued behind them answers only after both have been
  // written.
  printer.printWriteChinese(text, () => {})
  printer.printWriteChinese('完', () => {})
  expect(await new Promise(resolve => printer.close('', resolve))).toBe(true)
  expect(pieces.pop()).toEqual([])
  expect(Math.max(...pieces.map(piece => piece.length))).toBe(20)
  const start = [0x1B, 0x40, 0x1C, 0x26]
  const bytes = pieces.flat()
  expect(bytes.slice(0, 4)).toEqual(start)
  // The second print takes the last 6 bytes, 4 for the start sequence and 2 for its one character.
  // The snowman has no GBK code and arrives as a question mark.
  expect(new TextDecoder('gbk').decode(new Uint8Array(bytes.slice(4, -6)))).toBe(text.replace('☃', '?'))
  expect(bytes.slice(-6)).toEqual([...start, 0xCD, 0xEA])
})

test('offers no printer where the browser has no Bluetooth', async () => {
  vi.stubGlobal('navigator', { userAgent: '' })
  expect(await plugins()).toEqual({ bluetooth: undefined, printer: undefined })
})
