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
import { tools } from '@/store/tools'
import type { BasePage } from './BasePage'
import { submitPrintTask, WebPrintHelper } from './WebPrintHelper'
import { WebPrintRomoteClientService } from './WebPrintRomoteClientService'

export * from '@/core/print/structures'
export { isConnected, receiptText, WebPrintHelper }

/** A printer that says nothing for so long can't be reached. */
const CONNECT_LIMIT = 20_000

interface PrintJob {
  /** The type of bill or report, which has its own template. */
  billtype: number
  configType: number
  data: PrintData
  urlType: PrintKind
  structure(template: PrintTemplate): PrintStructure
  /** It went to a printer. */
  printed?(): void
}

/** Runs something that the operator waits for. */
async function waiting<T>(text: string, run: () => Promise<T>): Promise<T> {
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

/** Prints at once where the company wants that, else opens the page on which the operator chooses. */
export async function printDocument(page: BasePage, { billtype, configType, data, urlType, structure: build, printed }: PrintJob): Promise<void> {
  const { IsSelectConfig, RemotePrint } = config.getErpCfg(true)
  const template = await waiting('', () => getPrintTemplate(billtype))
  const text = receiptText(template, data)
  const structure = build(template)
  if (!IsSelectConfig) {
    page.openView('printCommon', { data: { billtype, configType, structure, printData: data, urlType, printed } })
  }
  else if (RemotePrint) {
    await printRemotely(structure, urlType)
    printed?.()
  }
  else if (await printByBluetooth(page, text, urlType === 'ticket')) {
    printed?.()
  }
}

export async function printRemotely(structure: PrintStructure, urlType: PrintKind) {
  const chosen = config.getErpCfg().RemotePrintPoint ?? ''
  // Bills go to the printer that the company chose, reports to any.
  await waiting('正在打印...', async () => {
    const printer = await WebPrintRomoteClientService.findPrinter(({ printer }) => urlType === 'report' || printer === chosen)
    if (!printer) throw new ApiResult('error', `没有找到远程打印机${chosen}，请确认远程点计算机已开启`)
    await WebPrintHelper.remotePrint(structure, printer, urlType)
  })
}

/** False where the printer can't be reached: the operator is told, and led to the page on which one is chosen. */
export async function printByBluetooth(page: BasePage, text: string, leads = true): Promise<boolean> {
  const plugin = findPlugin<PrintPlugin>('print')
  const here = topPage()
  if (plugin && await waiting('正在连接...', connectPrinter)) {
    WebPrintHelper.bluePrint(text)
    // As long as this phone is connected, no other one can print.
    const release = () => plugin.close?.('', () => {})
    if (topPage() === here) watch(topPage, release, { once: true })
    else release()
    return true
  }
  showToast(plugin ? '蓝牙打印机连接异常！' : '没有连接打印机')
  if (leads || !plugin) page.openView('bluecommon', { type: 'bluetooth', title: '蓝牙打印设置' })
  return false
}

function connectPrinter(): Promise<boolean> {
  return new Promise((resolve) => {
    setTimeout(() => resolve(false), CONNECT_LIMIT)
    tools.connect('print', readStored('printDevice'), result => resolve(isConnected(result)))
  })
}

/** The link of a picture that anybody may see. */
export async function shareLinkOf(billtype: number, urlType: PrintKind, build: (template: PrintTemplate) => PrintStructure): Promise<string> {
  return waiting('', async () => submitPrintTask(build(await getPrintTemplate(billtype)), urlType))
}
