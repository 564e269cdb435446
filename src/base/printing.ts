import '@/platform/printer'
import { watch } from 'vue'
import { config } from '@/core/config'
import { receiptText } from '@/core/print/receipt'
import type { PrintData, PrintKind, PrintStructure, PrintTemplate } from '@/core/print/records'
import { hideLoading, showLoading, showToast } from '@/platform/feedback'
import { findPlugin } from '@/platform/plugins'
import { topPage } from '@/platform/pages'
import { isConnected, type PrintPlugin } from '@/platform/printer'
import { readStored } from '@/platform/storage'
import { ApiResult } from '@/services/ApiResult'
import { printService } from '@/services/printService'
import { tools } from '@/device/tools'
import type { BasePage } from './BasePage'
import { submitPrintTask, WebPrintHelper } from './WebPrintHelper'
import { WebPrintRomoteClientService } from './WebPrintRomoteClientService'

export * from '@/core/print/structures'
export { isConnected, receiptText, WebPrintHelper }

/** A printer that doesn't answer within this time counts as unreachable. */
const CONNECT_LIMIT = 20_000

interface PrintJob {
  /** The type of bill or report, which has its own template. */
  billtype: number
  configType: number
  data: PrintData
  urlType: PrintKind
  structure(template: PrintTemplate): PrintStructure
  /** Runs when the document has been sent to a printer. */
  printed?(): void
}

/** Shows the loading indicator while something runs, unless the operator has left the page and does something else. */
async function waiting<T>(page: BasePage, text: string, run: () => Promise<T>): Promise<T> {
  if (!page.onDisplay) return run()
  showLoading(text)
  try {
    return await run()
  }
  finally {
    hideLoading()
  }
}

async function getPrintTemplate(billtype: number): Promise<PrintTemplate> {
  const { data } = await printService.getPrintConfig({ billtype })
  const template = data?.result?.[0]
  if (!template) throw new ApiResult('error', '没有此单据的打印模板，请先在打印设置中配置')
  return template
}

/** Prints at once if the company has set that; otherwise opens the page on which the operator chooses how to print. */
export async function printDocument(page: BasePage, { billtype, configType, data, urlType, structure: build, printed }: PrintJob): Promise<void> {
  const { IsSelectConfig, RemotePrint } = config.getErpCfg(true)
  const template = await waiting(page, '', () => getPrintTemplate(billtype))
  const text = receiptText(template, data)
  const structure = build(template)
  if (!IsSelectConfig) {
    page.openView('printCommon', { data: { billtype, configType, structure, printData: data, urlType, printed } })
  }
  else if (RemotePrint) {
    await printRemotely(page, structure, urlType)
    printed?.()
  }
  else if (await printByBluetooth(page, text, urlType === 'ticket')) {
    printed?.()
  }
}

export async function printRemotely(page: BasePage, structure: PrintStructure, urlType: PrintKind) {
  const chosen = config.getErpCfg().RemotePrintPoint ?? ''
  // Bills go to the printer that the company chose, reports to any.
  await waiting(page, '正在打印...', async () => {
    const printer = await WebPrintRomoteClientService.findPrinter(({ printer }) => urlType === 'report' || printer === chosen)
    if (!printer) throw new ApiResult('error', `没有找到远程打印机${chosen}，请确认远程点计算机已开启`)
    await WebPrintHelper.remotePrint(structure, printer, urlType)
  })
}

/** How many receipts were printed. Only the latest one disconnects the printer: an earlier one would cut it off. */
let receipts = 0

/** False if the printer can't be reached. The operator is told, and with `openSettings` the page opens on which a printer is chosen. */
export async function printByBluetooth(page: BasePage, text: string, openSettings = true): Promise<boolean> {
  const plugin = findPlugin<PrintPlugin>('print')
  const here = topPage()
  if (plugin) {
    const receipt = ++receipts
    const connected = await waiting(page, '正在连接...', connectPrinter)
    if (connected) WebPrintHelper.bluePrint(text)
    // Other phones can't print while this one is connected: it disconnects when the operator leaves the page.
    const release = () => receipt === receipts && plugin.close?.('', () => {})
    if (topPage() === here) watch(topPage, release, { once: true })
    else release()
    if (connected) return true
  }
  showToast(plugin ? '蓝牙打印机连接异常！' : '没有连接打印机')
  if (openSettings || !plugin) page.openView('bluecommon', { type: 'bluetooth', title: '蓝牙打印设置' })
  return false
}

function connectPrinter(): Promise<boolean> {
  return new Promise((resolve) => {
    setTimeout(() => resolve(false), CONNECT_LIMIT)
    tools.connect('print', readStored('printDevice'), result => resolve(isConnected(result)))
  })
}

/** The link of a picture that can be opened without signing in. Rejects silently if the page has closed: nothing is to be shared from another one. */
export async function shareLinkOf(page: BasePage, billtype: number, urlType: PrintKind, build: (template: PrintTemplate) => PrintStructure): Promise<string> {
  return page.latest('share', waiting(page, '', async () => submitPrintTask(build(await getPrintTemplate(billtype)), urlType)))
}
