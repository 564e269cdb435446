import { BasePage } from '@/base/BasePage'
import type { PageQuery } from '@/platform/pages'
import { printService } from '@/services/printService'
import { getSettings } from '@/services/settings'

/** A printer with a small computer that signs in by itself, with its own user name. */
export interface PrintBox {
  /** The key of the box in the page's list. */
  id?: number
  printer: string
  username: string
  password: string
  /** The name that operators see when they choose a printer. */
  printname: string
}

const MOST = 5

/** Edits the company's print boxes, and gives them back to the opener. */
export class BoxPrint extends BasePage {
  override title = '打印盒子设置'
  data: PrintBox[] = []
  printers: { fullname: string }[] = []
  /** The highest id given so far. */
  uuid = 0
  pickerShow = false
  /** The box whose printer is being chosen. */
  chosen?: PrintBox

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    const given: PrintBox[] = this._request_params.boxprintconfig ?? []
    given.forEach((box, id) => box.id = id)
    this.data = given.length ? given : [{ id: 0, printer: 'EPSON L4168', ...getSettings().printBox, printname: 'xxx' }]
    this.uuid = this.data.length - 1
    void this.loadPrinters()
  }

  private async loadPrinters() {
    const { data } = await this.latest('printers', printService.getPrinterList())
    this.printers = (data?.data ?? []).map(({ printername }) => ({ fullname: printername }))
  }

  openPrinters(box: PrintBox) {
    this.chosen = box
    this.pickerShow = true
  }

  onPrinterChosen(name: string) {
    if (this.chosen) this.chosen.printer = name
  }

  addstyle() {
    if (this.data.length >= MOST) return this.showMessage('最多能添加5个！')
    this.data.push({ id: ++this.uuid, printer: '', username: '', password: '', printname: '' })
  }

  boxdel(index: number) {
    if (this.data.length === 1) return this.showMessage('盒子配置必须保留一行！')
    this.data.splice(index, 1)
  }

  save() {
    this.finish(this.data, 'boxprint')
  }
}
