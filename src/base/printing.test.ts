/*
 * Runs printing and sharing from a page down to the remote client or the Bluetooth plugin, both of
 * them faked like the server. `print` applies the company's settings, prints once and returns the
 * page that was opened and the notice shown. The fakes read `templates` and `connects` when
 * called, so a test can change them after the setup. What was sent, written and counted as printed
 * collects in `submitted`, `written` and `counted`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { ConfigType, type PrintStructure } from '@/core/print/records'
import { feedback } from '@/platform/feedback'
import { type PageEntry, pageStack } from '@/platform/pages'
import { fakeService, settled } from '@/services/fakeService'
import { Request } from '@/services/request'
import { BasePage } from './BasePage'
import { getPrintStructure, printDocument, shareLinkOf } from './printing'
import { WebPrintRomoteClientService as remote } from './WebPrintRomoteClientService'

const template = { billtype: BillType.Sale, papertype: 5, reportTitle: { title: '销售单' }, bodyItem: { cols: [] } }
const header = { billtype: BillType.Sale, billid: 7 }
const printer = (name: string) => ({ printer: name, clientid: name, name: '', fullname: '' })

let templates: object[]
let submitted: PrintStructure[]
/**
 * What the printer reports on connecting: true and 1 count as connected, 0 as a failure.
 */
let connects: unknown
let counted: number
const written: string[] = []

/**
 * Records the views that are to be opened instead of opening them; each page has its own mock.
 */
class Page extends BasePage {
  override openView = vi.fn()
}

/**
 * Prints one document on a new page. A failure doesn't reject here but shows as the notice text in
 * `said`; `opened` is undefined if no view was opened.
 */
async function print(settings: object, urlType: 'ticket' | 'report' = 'ticket') {
  config.setErpCfg(settings)
  const page = new Page()
  await page.exclusive('print', () => printDocument(page, {
    billtype: BillType.Sale, configType: ConfigType.Print, data: { header: { ...header }, list: [] }, urlType, structure: found => getPrintStructure(found, header),
    printed: () => counted++,
  }))
  return { opened: page.openView.mock.lastCall?.[0], said: feedback.notice.text }
}

beforeEach(() => {
  templates = [template]
  submitted = []
  // Emptied in place, as the array is a constant shared with the plugin below.
  written.length = 0
  connects = true
  counted = 0
  feedback.notice.text = ''
  Request.setToken('session', 'secret')
  window.tallyfenPlugins = { print: {
    connect: (_device: unknown, callback: (result: unknown) => void) => callback(connects),
    printWriteChinese: (text: string) => written.push(text),
    // Logged among the receipts, so that a test can see whether the printer was disconnected
    // before or after a receipt was written.
    close: () => written.push('closed'),
  } }
  // Applies the caller's condition to HP and then GP, so a condition that accepts any printer
  // gives HP.
  vi.spyOn(remote, 'findPrinter').mockImplementation(async isWanted => [printer('HP'), printer('GP')].find(isWanted))
  vi.spyOn(remote, 'print').mockResolvedValue(true)
  fakeService(({ name, data }) => {
    if (name === 'getconfig') return undefined
    if (name === 'SubmitPrintTaskData') submitted.push(data)
    return { result: templates, token: 'T1' }
  })
})

test('opens the page with the ways to print, unless the company prints at once', async () => {
  expect(await print({})).toMatchObject({ opened: 'printCommon' })
  expect(submitted).toEqual([])
  expect(counted).toBe(0)
})

test('prints bills on the company\'s printer and reports on the first one found, each by its own link', async () => {
  const settings = { IsSelectConfig: true, RemotePrint: true, RemotePrintPoint: 'GP' }
  await print(settings)
  await print(settings, 'report')
  // The session follows the access token here, because the link goes to the company's own print
  // program.
  const link = (kind: string) => `${location.origin}/print/${kind}?accesstoken=T1&s=session&tok=secret`
  expect(vi.mocked(remote.print).mock.calls).toEqual([
    [printer('GP'), '销售单', link('ticket')],
    [printer('HP'), '销售单', link('report')],
  ])
  expect(submitted[0]).toMatchObject({ type: 'pdf', isPos: true, exportinfo: { data: { billid: 7, sumfileds: '' } } })

  // No printer satisfies the condition, so the notice names the one that is set; with null below
  // there is no name to give.
  expect((await print({ ...settings, RemotePrintPoint: 'Epson' })).said).toContain('没有找到远程打印机Epson')
  expect((await print({ ...settings, RemotePrintPoint: null })).said).toBe('没有找到远程打印机，请确认远程点计算机已开启')
  // The two failed searches sent nothing: the count is still that of the two prints above.
  expect(remote.print).toHaveBeenCalledTimes(2)
  vi.mocked(remote.print).mockResolvedValue(false)
  expect((await print(settings)).said).toContain('没有答复')
})

test('prints receipts by Bluetooth, or says why not and opens the choice of printers', async () => {
  const settings = { IsSelectConfig: true, RemotePrint: false }
  expect((await print(settings)).opened).toBeUndefined()
  expect(written).toEqual([expect.stringContaining('销售单')])
  // Leaving the page disconnects the printer, so that other phones can print.
  pageStack.pages = [{ id: 1 } as PageEntry]
  await nextTick()
  // `splice` also removes the entry, which leaves only the receipt in `written` for the check at
  // the end.
  expect(written.splice(1)).toEqual(['closed'])
  connects = 0
  expect(await print(settings)).toEqual({ opened: 'bluecommon', said: '蓝牙打印机连接异常！' })
  // After a failed connection a report gives the same notice as a receipt, but doesn't open the
  // choice of printers.
  expect(await print(settings, 'report')).toEqual({ opened: undefined, said: '蓝牙打印机连接异常！' })
  window.tallyfenPlugins = undefined
  // Without the plugin the choice opens for a report too.
  expect(await print(settings, 'report')).toEqual({ opened: 'bluecommon', said: '没有连接打印机' })
  expect(written).toHaveLength(1)
  // Only the first print succeeded, and failed ones must not be counted.
  expect(counted).toBe(1)
})

test('leaving the page while the next receipt waits for the printer doesn\'t disconnect it before that is written', async () => {
  const settings = { IsSelectConfig: true, RemotePrint: false }
  await print(settings)
  let connect!: (result: unknown) => void
  // Holds the connection back until the test calls `connect`, so that the page can be left in
  // between.
  Object.assign(window.tallyfenPlugins!.print!, { connect: (_device: unknown, callback: typeof connect) => connect = callback })
  const printing = print(settings)
  // Lets the print get as far as asking for the connection, which sets `connect`.
  await settled()
  pageStack.pages = [{ id: 2 } as PageEntry]
  await nextTick()
  connect(1)
  await printing
  const receipt = expect.stringContaining('销售单') as string
  // The disconnection has to wait for the second receipt: 'closed' any earlier would cut it off.
  expect(written).toEqual([receipt, receipt, 'closed'])
})

test('a receipt that is printed from the next page while the last one still waits for the printer is not cut off by it', async () => {
  const settings = { IsSelectConfig: true, RemotePrint: false }
  // Hides the outer `connects`: here it holds the callbacks of the prints that wait, in the order
  // of their requests.
  const connects: ((result: unknown) => void)[] = []
  Object.assign(window.tallyfenPlugins!.print!, { connect: (_device: unknown, callback: typeof connects[0]) => connects.push(callback) })
  const first = print(settings)
  await settled()
  pageStack.pages = [{ id: 3 } as PageEntry]
  const second = print(settings)
  await settled()
  // The first receipt finishes after its page was left, while the second still waits for the same
  // printer.
  connects[0]!(1)
  await first
  connects[1]!(1)
  await second
  const receipt = expect.stringContaining('销售单') as string
  // No 'closed' yet, as the second receipt came from the page now on display; leaving that page
  // disconnects once.
  expect(written).toEqual([receipt, receipt])
  pageStack.pages = [{ id: 4 } as PageEntry]
  await nextTick()
  expect(written.splice(2)).toEqual(['closed'])
})

test('prints nothing without a template for the type of bill, and says so', async () => {
  templates = []
  expect(await print({})).toEqual({ opened: undefined, said: expect.stringContaining('没有此单据的打印模板') })
})

test('a shared link doesn\'t contain the session', async () => {
  // Compare the link for the company's printer above, which goes on with `&s=` and `&tok=`.
  expect(await shareLinkOf(new Page(), BillType.Sale, 'ticket', found => getPrintStructure(found, header))).toBe(`${location.origin}/print/ticket?accesstoken=T1`)
})

test('who has left a page is not asked there to share its link, and sees no loading indicator of its print', async () => {
  const page = new Page()
  const link = shareLinkOf(page, BillType.Sale, 'ticket', found => getPrintStructure(found, header))
  // The page is gone before the template has arrived, so the link ends with an 'abort' instead of
  // a question to the operator.
  page.onUnload()
  await expect(link).rejects.toMatchObject({ type: 'abort' })

  vi.spyOn(Page.prototype, 'onDisplay', 'get').mockReturnValue(false)
  vi.mocked(remote.print).mockImplementation(async () => {
    // Checked while the print is under way, since an indicator would be gone again once it has
    // ended.
    expect(feedback.notice.kind).toBe('none')
    return true
  })
  await print({ IsSelectConfig: true, RemotePrint: true, RemotePrintPoint: 'GP' })
  expect(remote.print).toHaveBeenCalledOnce()
})
