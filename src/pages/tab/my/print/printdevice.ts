import { BasePage } from '@/base/BasePage'
import { type RemotePrinter, WebPrintRomoteClientService } from '@/base/WebPrintRomoteClientService'
import type { PageQuery } from '@/platform/pages'
import { tools } from '@/store/tools'
import type { PrintBox } from './printset/boxprint'

/** Where a print can go. Each entry stands for its own record, whatever it is called. */
type Target = { kind: 'bluetooth' } | { kind: 'remote', printer: RemotePrinter } | { kind: 'box', printer: PrintBox }

/** Chooses one of all printers: Bluetooth, on a desktop, or in a print box. */
export class PrintDevice extends BasePage {
  override title = '选择打印机'
  bluetooth: Target = { kind: 'bluetooth' }
  others: { name: string, target: Target }[] = []
  chosen?: Target = undefined

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    WebPrintRomoteClientService.start()
    const { remoteprinters = [], boxPrinter = [] } = this._request_params as { remoteprinters?: RemotePrinter[], boxPrinter?: PrintBox[] }
    this.others = [
      ...remoteprinters.map(printer => ({ name: printer.fullname, target: { kind: 'remote' as const, printer } })),
      ...boxPrinter.map(printer => ({ name: printer.printname, target: { kind: 'box' as const, printer } })),
    ]
  }

  /** The opener has what is to be printed: it gets the printer. */
  print() {
    if (!this.chosen) return this.showMessage('请选择打印机！')
    const device = this._request_params.bluetoothItem
    if (this.chosen.kind === 'bluetooth' && device) tools.connect('print', device, () => {})
    this.finish(this.chosen, 'printdevice')
  }
}
