import { shallowReactive, shallowRef, watch } from 'vue'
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
  /** Computer and printer, as pages show them. */
  fullname: string
}

interface SearchAnswer { computername?: string, printers?: string[] }

/** Computers that are switched on answer a search within this time. */
const SEARCH_TIME = 2000
/** The time for a search over a new connection, which has to be opened first. */
const CONNECT_TIME = 6000
/** The program downloads the document before it answers, which takes longer. */
const PRINT_TIME = 20_000

/** Waits until `look` finds something and returns that, or undefined after `ms` milliseconds. */
function within<T>(ms: number, look: () => T | undefined): Promise<T | undefined> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => end(undefined), ms)
    const stop = watch(look, found => found && end(found), { flush: 'sync' })
    function end(found: T | undefined) {
      clearTimeout(timer)
      stop()
      resolve(found)
    }
  })
}

/** Finds the company's desktop printers and sends them what to print. */
class RemotePrintClient extends messageClientService {
  /** The printers found. Each search starts a new list, which fills as the programs answer. */
  private readonly found = shallowRef(shallowReactive<RemotePrinter[]>([]))
  /** The latest answer to a request to print. */
  private readonly answer = shallowRef<SocketPayload>()

  /** Does nothing before an operator has signed in: pages also call it then. */
  override start(force = false) {
    if (Request.tok) super.start(force)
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

  /** Searches anew, as a printer found before may have been switched off, and returns the first wanted one that answers. */
  async findPrinter(isWanted: (printer: RemotePrinter) => boolean): Promise<RemotePrinter | undefined> {
    const search = (force: boolean, ms: number) => {
      this.found.value = shallowReactive([])
      const found = within(ms, () => this.found.value.find(isWanted))
      this.start(force)
      return found
    }
    const found = await search(false, SEARCH_TIME)
    // If no program answered at all, the connection may be broken unnoticed: a new one is tried.
    return found || this.found.value.length ? found : search(true, CONNECT_TIME)
  }

  /** Lists only the first of several printers with the same name, as the company chooses its printer by name. */
  private onSearchPrinterReciveved({ from_client_id, message }: SocketPayload) {
    const { computername: name = '', printers } = (message ?? {}) as SearchAnswer
    if (!Array.isArray(printers)) return
    const list = this.found.value
    for (const printer of printers) {
      if (list.some(known => known.printer === printer)) continue
      list.push({ clientid: String(from_client_id), name, printer, fullname: `${name}-${printer}` })
    }
  }

  private onWebPrintReciveved(payload: SocketPayload) {
    this.answer.value = payload
    showToast((payload.message as { message?: string } | undefined)?.message)
  }

  /** Sends a link to the program, which prints the document behind it. False if the program doesn't answer. */
  async print({ printer: printername, clientid: to_client_id }: RemotePrinter, printtitle: string, printurl: string): Promise<boolean> {
    const answer = within(PRINT_TIME, () => this.answer.value)
    this.sendClientMsg({ event: 'webprint_bill', message: { printurl, printtitle, printername }, to_client_id })
    return Boolean(await answer)
  }
}

export const WebPrintRomoteClientService = new RemotePrintClient()
