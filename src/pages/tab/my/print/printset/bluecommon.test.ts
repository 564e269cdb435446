/*
 * Runs `BlueCommon` with faked browser plugins through a search, a connection that succeeds, one
 * that fails, and leaving the page. The outcome shows in the notices and in the stored printer.
 */
import { expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { feedback } from '@/platform/feedback'
import { readStored } from '@/platform/storage'
import { BlueCommon } from './bluecommon'

/**
 * Printer A first answers 'waiting', which leaves the attempt open, and then 1, which connects it.
 * Printer B answers 0, a failure.
 */
const devices = [{ name: 'GP-58', deviceId: 'A' }, { name: 'HM-10', deviceId: 'B' }]
/** What the printers answer to a connection, by their ids. */
const answers: Record<string, unknown[]> = { A: ['waiting', 1], B: [0] }

test('stores the printer that connected, and keeps it when another one fails to connect', async () => {
  window.tallyfenPlugins = {
    bluetooth: {
      open: async () => {},
      getState: async () => 1,
      startDiscovery: async (found: () => void) => found(),
      stopDiscovery() {},
      getDevices: async () => devices,
      closeConnection: vi.fn(),
      close: vi.fn(),
    },
    print: {
      connect: ({ deviceId }: { deviceId: string }, callback: (result: unknown) => void) => answers[deviceId]!.forEach(callback),
    },
  }
  const page = openedPage(BlueCommon, { type: 'bluetooth', title: '蓝牙打印设置' })
  await vi.waitFor(() => expect(page.printerList).toEqual(devices))

  page.onItemClick(devices[0]!)
  await vi.waitFor(() => expect(feedback.notice.text).toBe('连接成功!'))
  page.onItemClick(devices[1]!)
  await vi.waitFor(() => expect(feedback.notice.text).toBe('连接失败，请重试!'))
  expect(readStored('printDevice')).toEqual(devices[0])
  expect(page.printerName).toBe('GP-58')

  page.onHide()
  // `onHide` takes the id from storage, so it closes A although B was tapped last.
  expect(window.tallyfenPlugins.bluetooth).toHaveProperty('closeConnection.mock.calls', [['A']])
  page.onUnload()
})
