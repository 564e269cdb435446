import { BasePage } from '@/base/BasePage'
import { type RemotePrinter, WebPrintRomoteClientService } from '@/base/WebPrintRomoteClientService'
import type { PageQuery } from '@/platform/pages'
import { tools } from '@/device/tools'
import type { PrintBox } from './printset/boxprint'

/** A printer to choose. Targets are compared as objects, because printers may share a name. */
type Target = { kind: 'bluetooth' } | { kind: 'remote', printer: RemotePrinter } | { kind: 'box', printer: PrintBox }

/** Chooses a printer: by Bluetooth, on a desktop computer or in a print box. */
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

  /** Gives the chosen printer to the opener, which has the data to print. */
  print() {
    if (!this.chosen) return this.showMessage('请选择打印机！')
    const device = this._request_params.bluetoothItem
    if (this.chosen.kind === 'bluetooth' && device) tools.connect('print', device, () => {})
    this.finish(this.chosen, 'printdevice')
  }
}
