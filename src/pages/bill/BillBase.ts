import { markRaw } from 'vue'
import type { Row } from '@/base/BasePage'
import type { ChosenFile } from '@/base/RecordPageBase'
import { ScanLookups } from '@/base/ScanLookups'
import { readScans } from '@/base/scans'
import type { Attachment, BillHeader } from '@/core/bills/BillHeader'
import { BillStatus } from '@/core/bills/BillStatus'
import { BillPower } from '@/core/bills/BillType'
import { type DealerInfo, dealerFields } from '@/core/bills/DealerInfo'
import type { GoodsSearchRow } from '@/core/bills/GoodsSearchRow'
import { config } from '@/core/config'
import { numberOf } from '@/core/decimals'
import { fixMoney } from '@/core/formatter'
import { type ErpCfg, PowerType } from '@/core/records'
import { billService, type DealerArap } from '@/services/billService'
import { Aborted } from '@/services/ApiResult'
import { showWaiting } from '@/services/waiting'
import { tools } from '@/store/tools'
import { PrintedBill } from './PrintedBill'

interface ChosenAccount { callbackFlags?: string, aid?: unknown, fullname?: string }

const FOLDED = 2

/**
 * What the twelve bill pages share: the inputs of the header, the lines and what the page offers in
 * each state of its bill. A page passes its type to the constructor and overrides the steps that differ.
 */
export abstract class BillBase<Line extends object = Row, Header extends BillHeader = BillHeader> extends PrintedBill<Line, Header> {
  isExpandList = true
  expandMoreFields = false
  /** The copy of a line on which the line editor works; the editor is open while the index is not -1. */
  editItemCopy = {} as Line
  editItemIndex = -1
  /** Where the dealer's balance is. What is not there is no 0, neither on the screen nor in what is sent. */
  balance: 'there' | 'loading' | 'failed' = 'there'
  private repeatBalance?: () => void
  private lookups = markRaw(new ScanLookups())
  private endScan?: () => void

  // Settings and powers

  getConfig(): ErpCfg {
    return config.getErpCfg()
  }

  hasPower(billtype: number, powerType: number): boolean {
    return config.hasPower(billtype, powerType)
  }

  get hasEnablePower() { return this.hasPower(this.billtype, PowerType.Enable) }
  get hasPrintPower() { return this.hasPower(this.billtype, PowerType.Print) }
  get hasModifyPower() { return this.hasPower(BillPower.Modify, PowerType.Enable) }
  get hasDeletePower() { return this.hasPower(BillPower.Delete, PowerType.Enable) }
  get allowModifyPrice() { return Boolean(this.getConfig().ModifyPrice) }
  get allowModifyDiscount() { return Boolean(this.getConfig().ModifyDiscount) }
  get hasMultipleStock() { return Boolean(this.getConfig().HasMultipleStock) }
  get enableMuiltaAccountpay() { return Boolean(this.getConfig().EnableMuiltAaccountPayRec) }

  // What the page offers

  get isDraft() { return this.header.status === BillStatus.Draft }
  /** Posted, and not being changed. */
  get isPosted() { return this.header.status === BillStatus.Post && !this.isBillEditState }
  get shopOrderAuditVisible() { return this.header.fromsys === 1 && this.header.status === BillStatus.ShopOrder }
  /** Whatever changes or copies bills of this kind. */
  private get mayEnable() { return this.hasEnablePower && !this.shopOrderAuditVisible }

  get headerEditable() { return (this.isDraft || this.isBillEditState) && this.hasEnablePower }
  get listEditable() { return this.headerEditable }
  get saveVisible() { return this.isDraft && this.kind.saveActions.includes('draft') && this.mayEnable }
  get postVisible() { return this.headerEditable && this.mayEnable }
  get modifyVisible() { return this.isPosted && this.hasModifyPower && this.mayEnable }
  get copyVisible() { return this.header.billid > 0 && !this.isBillEditState && !this.kind.fromOrder && this.mayEnable }
  get deleteVisible() { return this.header.billid !== 0 && this.header.status !== BillStatus.Cancel && this.hasDeletePower && this.mayEnable }
  /** Of the bills only those of sales and purchases are shared. */
  get shareVisible() { return Boolean(this.kind.taxGroup) && this.header.billid > 0 && !this.isDraft && this.mayEnable }
  get printVisible() { return this.isPosted && this.hasPrintPower && !this.shopOrderAuditVisible }
  get billRelationVisible() { return !this.isDraft && !this.isBillEditState && !this.shopOrderAuditVisible }
  get addNewVisible() { return this.header.billid > 0 && !this.kind.fromOrder && this.hasEnablePower }
  get storeVisible() { return this.hasMultipleStock }
  get enableMultiAccount() { return this.enableMuiltaAccountpay || Boolean(this.header.money2) }
  get displayList() { return this.isExpandList ? this.list : this.list.slice(0, FOLDED) }
  get isFoldable() { return this.list.length > FOLDED }

  // Lines

  onListRemove(index: number): unknown {
    this.list.splice(index, 1)
    return this.onListChanged()
  }

  /** A line that went while the operator was asked about it is gone already. */
  protected async confirmRemoval(index: number, question: string, nameOf: (line: Line) => string): Promise<boolean> {
    const line = this.list[index]
    if (!line || !await this.showConfirm(question, nameOf(line))) return false
    const at = this.list.indexOf(line)
    if (at >= 0) this.list.splice(at, 1)
    return at >= 0
  }

  onListItemEdit(index: number) {
    this.editItemCopy = { ...this.list[index]! }
    this.editItemIndex = index
  }

  onListItemEditOk() {
    Object.assign(this.list[this.editItemIndex]!, this.editItemCopy)
    this.onHideListItemEditPouop()
    this.onListChanged()
  }

  onHideListItemEditPouop() {
    this.editItemIndex = -1
    this.editItemCopy = {} as Line
  }

  /** After any change of the lines: derived pages sum them up first. */
  onListChanged() {
    this.setDataChanged(true)
  }

  toggleExpendList() {
    this.isExpandList = !this.isExpandList
  }

  /** The back key closes the line editor first: nobody wants to leave the bill from there. */
  override onBackPress(event: { from: string }): boolean | void {
    if (event.from !== 'backbutton' || this.editItemIndex < 0) return super.onBackPress(event)
    this.onHideListItemEditPouop()
    return true
  }

  // Dealer

  /** A name was picked from the search: its details follow. */
  onDropdownDidChanged({ id }: Row) {
    const details = this.fetchDealer(Number(id), this.onDidChanged)
    details.catch(error => this.showFailure(error, '获取往来单位详细数据失败!')).finally(showWaiting())
    this.hold(details)
  }

  onDidChanged(dealer: DealerInfo): unknown {
    const did = dealer.did ?? 0
    if (did !== this.header.did) this.setDataChanged(true)
    Object.assign(this.header, { did }, dealerFields(dealer))
    return undefined
  }

  /**
   * Takes the dealer's balance into fields of the header. It is never another dealer's: the fields start
   * empty, and a late answer is dropped. A failure holds nothing up: the page offers to ask again.
   */
  protected loadArrears(fields: Partial<Record<keyof BillHeader, keyof DealerArap>>) {
    const { header } = this
    const { did } = header
    const fill = (figure: (source: keyof DealerArap) => number | undefined) => {
      for (const [field, source] of Object.entries(fields)) Object.assign(header, { [field]: figure(source) })
    }
    this.balance = did ? 'loading' : 'there'
    fill(() => did ? undefined : 0)
    if (!did) return
    this.repeatBalance = () => this.loadArrears(fields)
    const stands = () => this.header === header && header.did === did
    const ysyf = this.kind.dealer === 'customer' ? 0 : 1
    const answer = this.latest('arrears', billService.getDealerArapInfo({ did, ysyf }))
    this.hold(answer.then(({ data }) => {
      if (!stands()) return
      fill(source => data?.[source] ?? 0)
      this.balance = 'there'
    }, (error: unknown) => {
      if (!(error instanceof Aborted) && stands()) this.balance = 'failed'
    }))
  }

  reloadBalance() {
    this.repeatBalance?.()
  }

  // Money paid from or into accounts

  /** What both accounts together are to pay. */
  protected get due(): number {
    return 0
  }

  /** What of it is still to be paid; below 0 where more was paid than that. */
  protected get rest(): number {
    return fixMoney(this.due - numberOf(this.header.money1) - numberOf(this.header.money2))
  }

  get paid(): number {
    return fixMoney(numberOf(this.header.money1) + numberOf(this.header.money2))
  }

  /** What was paid beyond the bill. */
  get overpaid(): number {
    return Math.max(0, -this.rest)
  }

  onMoney1Changed(value: unknown, old: unknown) {
    if (value !== old) this.setDataChanged(true)
  }

  onMoney2Changed(value: unknown, old: unknown) {
    this.onMoney1Changed(value, old)
  }

  onMoney1CompleteClick() {
    this.payRest('money1')
  }

  onMoney2CompleteClick() {
    this.payRest('money2')
  }

  protected payRest(field: 'money1' | 'money2') {
    if (this.rest <= 0) return
    const other = field === 'money1' ? 'money2' : 'money1'
    Object.assign(this.header, { [field]: fixMoney(this.due - numberOf(this.header[other])) })
    this.setDataChanged(true)
  }

  // Other fields of the header

  onCidChanged({ cid, fullname }: { cid: number, fullname: string }) {
    if (cid !== this.header.cid) this.setDataChanged(true)
    Object.assign(this.header, { cid, cfullname: fullname })
  }

  onDateChanged(date: string, old: unknown) {
    if (date !== (old ?? '')) this.setDataChanged(true)
  }

  onAccountChanged({ callbackFlags, aid, fullname }: ChosenAccount) {
    const { header } = this
    if (callbackFlags === 'aid1' && aid !== header.aid1) Object.assign(header, { aid1: aid, afullname1: fullname })
    else if (callbackFlags === 'aid2' && aid !== header.aid2) Object.assign(header, { aid2: aid, afullname2: fullname })
    else return
    this.setDataChanged(true)
  }

  onRemarkInput(remark: string) {
    this.header.remark = remark
    this.setDataChanged(true)
  }

  onExpandMoreFieldsChange() {
    this.expandMoreFields = !this.expandMoreFields
  }

  // Attachments

  onChooseAttachment(images: ChosenFile[]) {
    const { header } = this
    this.uploadNew(images, header.attachmentList, (files) => {
      header.attachmentList = [...header.attachmentList ?? [], ...files]
    }, '附件上传失败')
  }

  onDelectAttachment(attachment: Attachment) {
    this.header.attachmentList = this.header.attachmentList?.filter(entry => entry !== attachment)
    this.setDataChanged(true)
  }

  // Codes of a handheld scanner

  override onShow() {
    super.onShow()
    this.endScan = readScans(this, code => this.searchGoodsByBarcode(code.trim()))
  }

  override onHide() {
    super.onHide()
    this.endScan?.()
  }

  override onUnload() {
    super.onUnload()
    this.lookups.end()
  }

  /** Adds goods by the camera, too. */
  onBarCodeScan() {
    this.openSelector('scangoods', {}, this.onListInsert)
  }

  /** On a bill that can't be changed the goods would only seem to be sold, and one from an order has its own. */
  protected get takesGoods(): boolean {
    return this.listEditable && !this.kind.fromOrder && !this.busy && this.record === 'there'
  }

  searchGoodsByBarcode(barcodes: string) {
    if (!this.takesGoods) return tools.playMusic('scan_fail')
    this.hold(this.addScanned(barcodes))
  }

  private async addScanned(barcodes: string) {
    try {
      const rows = await this.lookups.find<GoodsSearchRow>({ barcodes })
      if (rows.length) this.onListInsert(rows.map(row => ({ ...row, mqty: 1 })))
    }
    catch (error) {
      this.showFailure(error)
      throw error
    }
  }
}
