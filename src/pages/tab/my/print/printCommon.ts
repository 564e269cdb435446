import type { Row } from '@/base/BasePage'
import { loadPrinting } from '@/base/loadPrinting'
import { RecordPageBase } from '@/base/RecordPageBase'
import type { BillDocument } from '@/core/bills/BillDocument'
import { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { ConfigType, isReceiptPaper, type PrintData, type PrintItem, type PrintKind, type PrintStructure, type PrintTemplate } from '@/core/print/records'
import { chooseImages } from '@/platform/camera'
import { holdFile } from '@/platform/files'
import type { PageQuery } from '@/platform/pages'
import { readStored } from '@/platform/storage'
import { ApiResult } from '@/services/ApiResult'
import { printService } from '@/services/printService'
import { Request } from '@/services/request'
import { paperSize } from '../settingOptions'

/** The parameters of the page. `structure`, `printData`, `urlType` and `printed` only come with something to print. */
interface PrintOrder {
  billtype: number
  configType: number | string
  title?: string
  structure?: PrintStructure
  printData?: PrintData
  urlType?: PrintKind
  /** Called once the data has gone to a printer. */
  printed?(): void
}

interface Switched { visible?: PrintItem['visible'] }

/** Transfers, stock checks and statements are too wide for a receipt. */
const wide = new Set<number>([BillType.Transfer, BillType.StockCheck, 2201, 2211])

const fontSizes = [12, 14, 16, 18, 20, 22, 24, 26, 28, 30].map(size => ({ fullname: `${size}px` }))

/** Edits the template of one type of bill or report, or prints one bill or report with choices of its own. */
export class PrintCommon extends RecordPageBase {
  obj: PrintOrder = { billtype: 0, configType: ConfigType.Print }
  /** The record as the server keeps it, edited in place. */
  template: PrintTemplate = { billtype: 0, reportTitle: {} }
  readonly fontSizes = fontSizes
  readonly paperSize = paperSize
  printType: 'blueprint' | 'remoteprint' = 'remoteprint'
  /** The text whose font size is being chosen. */
  private sized?: { style?: PrintItem['style'] }
  sizeShow = false
  /** The index of the picture that was tapped last, to replace, view or delete it. */
  checkIndex = 0
  maskshow = false

  get editing(): boolean {
    return Number(this.obj.configType) === ConfigType.Edit
  }

  get posDisabled(): boolean {
    return wide.has(this.obj.billtype)
  }

  get paperChecked(): boolean {
    return isReceiptPaper(this.template.papertype)
  }

  get showPrintType(): boolean {
    return !this.editing && Boolean(config.getErpCfg().RemotePrint) && Boolean(readStored('printDevice'))
  }

  /** The fields and columns that can be switched on and off. Those that always print are left out. */
  get groups() {
    const { headerItems = [], bodyItem, footerItems = [] } = this.template
    const choices = <T extends { forcevisible?: unknown }>(items: T[]) => items.filter(item => !item.forcevisible)
    return [
      { title: '表头设置', items: choices(headerItems), disabled: false },
      { title: '明细设置', items: choices(bodyItem?.cols ?? []), disabled: this.paperChecked },
      { title: '表尾设置', items: choices(footerItems), disabled: false },
    ]
  }

  get reportTitle() {
    return this.template.reportTitle!
  }

  /** The company's own text below the table. */
  get footerText(): PrintItem | undefined {
    return this.template.footerItems?.at(-1)
  }

  get pageFooter(): PrintItem | undefined {
    return this.template.pageFooterItems?.[0]
  }

  get pageNumber(): PrintItem | undefined {
    return this.template.pageFooterItems?.[1]
  }

  get pictures(): PrintItem[] {
    return this.template.globalItems ?? []
  }

  /** Only a template is stored. Choices for a single print are no unsaved input. */
  protected override get input() {
    return this.editing && this.template
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.obj = this._request_params.data ?? this.obj
    this.title = this.obj.title ?? '打印'
    // Reloads the company's configuration, as colleagues may have changed the print settings.
    config.getErpCfg(true)
    void this.loadRecord(() => printService.getPrintConfig({ billtype: Number(this.obj.billtype) }), ({ result }) => {
      const template = result?.[0]
      if (!template) throw new ApiResult('error', '没有此单据的打印模板')
      this.template = { ...template, reportTitle: template.reportTitle ?? {} }
      if (this.paperChecked) this.fitReceipt()
    })
  }

  // Choices

  changePageSize(papertype: number) {
    if (this.posDisabled && isReceiptPaper(papertype)) return
    this.template.papertype = papertype
    if (this.paperChecked) this.fitReceipt()
  }

  /** A receipt roll has no pages, and room only for the columns that always print. */
  private fitReceipt() {
    for (const column of this.template.bodyItem?.cols ?? []) column.visible = Boolean(column.forcevisible && column.visible)
    this.template.showPageHeader = false
    this.template.showPageFooter = false
  }

  clickBill(item: Switched) {
    item.visible = !item.visible
  }

  openSizes(item: { style?: PrintItem['style'] }) {
    this.sized = item
    this.sizeShow = true
  }

  get sizeIndex() {
    return fontSizes.findIndex(({ fullname }) => fullname === this.sized?.style?.['font-size'])
  }

  onSizeChosen(size: string) {
    if (this.sized) this.sized.style = { ...this.sized.style, 'font-size': size }
  }

  // Pictures

  async chiooseLogo(index: number) {
    const [file] = await chooseImages({ count: 1 })
    if (file) await this.upload(index, holdFile(file))
  }

  clickImg(index: number) {
    this.checkIndex = index
    this.control<{ show(): void }>('printImage')?.show()
  }

  changeUrl(tempPath: string) {
    return this.upload(this.checkIndex, tempPath)
  }

  private upload(index: number, tempPath: string) {
    const item = this.pictures[index]
    return this.exclusive(`picture${index}`, async () => {
      const [file] = await Request.uploader({ tempPath })
      if (item && file) item.imgSrc = file.url
    }, '图片上传失败')
  }

  /** Removes the picture by its place, not by its address: the logo and the other picture may be the same file. */
  deleteUrl() {
    const item = this.pictures[this.checkIndex]
    if (item) item.imgSrc = ''
  }

  /** Moves the company's second picture to the page header or the page footer. */
  radioChange(position: string) {
    const item = this.pictures[1]
    if (item) Object.assign(item, position === 'top-right' ? { position, printRepeat: 'first' } : { position, printRepeat: 'last' })
  }

  override onBackPress(): boolean {
    if (!this.maskshow) return super.onBackPress()
    this.control<{ hidden(): void }>('printImage')?.hidden()
    return true
  }

  // Save, preview, print

  submit() {
    return this.exclusive('save', async () => {
      if (await this.store()) this.showMessage('保存成功!')
    }, '保存失败')
  }

  private async store(): Promise<boolean> {
    const { data } = await printService.savePrintConfig(this.template)
    if (data?.result !== 'success') return false
    this.setDataChanged(false)
    return true
  }

  preview() {
    return this.exclusive('preview', async () => {
      const { WebPrintHelper } = await loadPrinting()
      const [structure, data] = this.editing ? await this.example() : await this.chosen()
      this.openView('printPreview', { src: await WebPrintHelper.printPerview(structure, data, this.obj.urlType) })
    })
  }

  /** An example bill for the preview. Also stores the template: the print server takes its pictures and paper size from there. */
  private async example(): Promise<[PrintStructure, object]> {
    const { getPrintStructure } = await loadPrinting()
    const { billtype } = this.obj
    const [{ data }] = await Promise.all([
      printService.getPreviewBillinfo<BillDocument>({ billtype }),
      // If the template is refused, the operator has been told, and the preview opens all the same.
      this.store().catch(() => {}),
    ])
    return [{ ...getPrintStructure(this.template, data.header as Row), billtype, code: billtype }, data]
  }

  private async chosen(): Promise<[PrintStructure, object]> {
    const { getPrintStructure } = await loadPrinting()
    const { structure, printData, urlType } = this.obj
    const own = urlType === 'report' ? structure! : getPrintStructure(this.template, printData!.header)
    return [{ ...own, isPos: this.paperChecked }, printData!]
  }

  printOrder() {
    return this.exclusive('print', async () => {
      const { printByBluetooth, printRemotely, receiptText } = await loadPrinting()
      const { structure, printData, urlType = 'ticket', printed } = this.obj
      if (config.getErpCfg().RemotePrint && this.printType === 'remoteprint') {
        await printRemotely(this, { ...structure!, isPos: this.paperChecked }, urlType)
      }
      else if (!await printByBluetooth(this, receiptText(this.template, printData!))) {
        return
      }
      printed?.()
    })
  }
}
