import type { PrintKind, PrintStructure } from '@/core/print/records'
import { showToast } from '@/platform/feedback'
import { findPlugin } from '@/platform/plugins'
import type { PrintPlugin } from '@/platform/printer'
import { ApiResult } from '@/services/ApiResult'
import { printService } from '@/services/printService'
import { Request } from '@/services/request'
import { WebPrintRomoteClientService, type RemotePrinter } from './WebPrintRomoteClientService'

/** Stores the structure on the print server and returns the link under which the server draws it. */
export async function submitPrintTask(structure: PrintStructure, kind: PrintKind): Promise<string> {
  const { data } = await printService.submitPrintTaskData(structure)
  return `${Request.getWebPrintUrl(kind)}?accesstoken=${encodeURIComponent(data?.token ?? '')}`
}

/** The ways to print. Links for the company's own devices contain the session; links to share must not. */
export const WebPrintHelper = {
  async remotePrint(structure: PrintStructure, printer: RemotePrinter, kind: PrintKind) {
    const link = await submitPrintTask({ ...structure, type: 'pdf' }, kind)
    const title = structure.reportTitle ? structure.reportTitle.title ?? '' : ''
    const answered = await WebPrintRomoteClientService.print(printer, title, link + Request.getTokenString())
    if (!answered) throw new ApiResult('error', `${printer.fullname}没有答复，请查看是否已打印`)
  },

  bluePrint(text: string) {
    findPlugin<PrintPlugin>('print')?.printWriteChinese(text, (result) => {
      if (result === false) showToast('蓝牙打印机连接异常！')
    })
  },

  /** Returns the link of a picture. A whole bill is sent along, so that the server draws it as it stands. */
  async printPerview(structure: PrintStructure, data: object, kind: PrintKind = 'ticket'): Promise<string> {
    const preview = 'body0' in data ? { previewData: data, isPreview: true } : {}
    return await submitPrintTask({ ...structure, ...preview, type: 'image' }, kind) + Request.getTokenString()
  },
}
