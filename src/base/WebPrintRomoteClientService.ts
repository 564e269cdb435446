import { shallowReactive, shallowRef } from 'vue'
import { showToast } from '@/platform/feedback'
import { Request } from '@/services/request'
import type { SocketPayload } from './BaseWebSocket'
import { messageClientService } from './messageClientService'

/** A printer of a computer on which the company's desktop print program runs. */
export interface RemotePrinter {
  /** The program's client id on the message socket. */
  clientid: string
  /** The computer's name. */
  name: string
  /** The printer's name, by which it is chosen. */
  printer: string
  /** Both names. */
  fullname: string
}

interface SearchAnswer { computername?: string, printers?: string[] }

/** Finds the company's desktop printers and sends them what to print. */
class RemotePrintClient extends messageClientService {
  /** Each search has a list of its own, which fills as the programs answer. */
  private readonly found = shallowRef(shallowReactive<RemotePrinter[]>([]))

  /** Pages start it as they load, with or without an operator. */
  override start() {
    if (Request.tok) super.start()
  }

  override initData() {
    super.initData()
    this.registerEvent('search_printer_reply', payload => this.onSearchPrinterReciveved(payload))
    this.registerEvent('webprint_bill_reply', payload => this.onWebPrintReciveved(payload))
    this.searchPrinters()
  }

  searchPrinters() {
    this.found.value = shallowReactive([])
    const to_profileid = this.getProfileid()
    if (to_profileid) this.sendProfileMsg({ event: 'search_printer', message: {}, to_profileid })
  }

  getPrinters(): RemotePrinter[] {
    return this.found.value
  }

  /** Of printers with the same name the first one counts: the company chooses by name. */
  private onSearchPrinterReciveved({ from_client_id, message }: SocketPayload) {
    const { computername: name = '', printers } = (message ?? {}) as SearchAnswer
    if (!Array.isArray(printers)) return
    const list = this.found.value
    for (const printer of printers) {
      if (list.some(known => known.printer === printer)) continue
      list.push({ clientid: String(from_client_id), name, printer, fullname: `${name}-${printer}` })
    }
  }

  private onWebPrintReciveved({ message }: SocketPayload) {
    showToast((message as { message?: string } | undefined)?.message)
  }

  /** The program fetches the link and prints it; its answer is shown when it comes. */
  print({ printer: printername, clientid: to_client_id }: RemotePrinter, printtitle: string, printurl: string) {
    this.sendClientMsg({ event: 'webprint_bill', message: { printurl, printtitle, printername }, to_client_id })
  }
}

export const WebPrintRomoteClientService = new RemotePrintClient()
