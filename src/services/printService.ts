import type { PrintStructure, PrintTemplate } from '@/core/print/records'
import { Request } from './request'

/** How the whole company prints. */
export interface GlobalPrintSettings {
  /** Prints at once, without the print page. */
  isselectconfig?: boolean
  remoteprint?: boolean
  /** The name of the remote printer. */
  remoteprintpoint?: string
  isblue: true
}

interface Saved { result?: unknown }

const AREA = 'qx.erp.bll.print.printmanager.'
const TASKS = 'QX.ERP.BLL.Print.PrintManager.'

export const printService = {
  getPrintConfig: (data: { billtype: number }) => Request.post<{ result?: PrintTemplate[] } | undefined>(`${AREA}GetPrintCfg`, data),
  savePrintConfig: (template: PrintTemplate) => Request.store<Saved | undefined>(`${AREA}SavePrintCfg`, template),
  saveGobalPrintConfig: (settings: GlobalPrintSettings) => Request.store<Saved | undefined>(`${AREA}SavePrintConfig`, settings),
  submitPrintTaskData: (structure: PrintStructure) => Request.post<{ token?: string } | undefined>(`${TASKS}SubmitPrintTaskData`, structure),
  /** An example bill for the preview of a template. */
  getPreviewBillinfo: <T>(data: { billtype: number }) => Request.post<T>(`${AREA}getpreviewbillinfo`, data),
  getPrinterList: () => Request.post<{ data?: { printername: string }[] } | undefined>(`${AREA}GetPrinterList`, {}),
}
