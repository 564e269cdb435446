import type { Row } from '@/base/BasePage'
import { RecordPageBase } from '@/base/RecordPageBase'
import { readScans } from '@/base/scans'
import { WebPrintRomoteClientService } from '@/base/WebPrintRomoteClientService'
import type { BillDocument } from '@/core/bills/BillDocument'
import { BillErrorType } from '@/core/bills/BillErrorType'
import { type BillHeader, completeHeader, newHeader } from '@/core/bills/BillHeader'
import { type BillKind, billKind, type SaveAction } from '@/core/bills/billKinds'
import { BillStatus } from '@/core/bills/BillStatus'
import type { BillType } from '@/core/bills/BillType'
import { config } from '@/core/config'
import { date } from '@/core/formatter'
import { PowerType } from '@/core/records'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { type ApiResult, NoAnswer } from '@/services/ApiResult'
import { billService } from '@/services/billService'
import { tools } from '@/device/tools'
import { BillAttachments } from './parts/BillAttachments'
import { BillOffers } from './parts/BillOffers'
import { BillPrinting } from './parts/BillPrinting'
import { BillStoring } from './parts/BillStoring'
import { DealerDetails } from './parts/DealerDetails'
import { type PaidField, Payments } from './parts/Payments'

const LOAD_FAILED = '单据加载失败，请检查网络后重试'

/**
 * A bill on its page: created or loaded, changed and stored. Each type of bill has a subclass, which passes the type to
 * the constructor and overrides the steps that differ. Attachments, payments, printing and the like are classes in
 * `parts/`.
 */
export abstract class BillBase<Line extends object = Row, Header extends BillHeader = BillHeader> extends RecordPageBase {
  override pagetype = '单据'
  override leaveQuestion = { content: '确定退出开单吗?', confirmText: '继续退出' }
  readonly billtype: BillType
  header = newHeader(0) as Header
  list: Line[] = []
  /** A posted bill is being changed. */
  isBillEditState = false
  expandMoreFields = false

  readonly offers = new BillOffers(this)
  readonly attachments = new BillAttachments(this)
  readonly payments = new Payments(this)
  readonly printing = new BillPrinting(this)
  protected readonly storing = new BillStoring(this)
  protected readonly dealerDetails = new DealerDetails(this)
  private endScans?: () => void
  /** The day that a new bill gets as its date. */
  private today = date(new Date(), 'yyyy-MM-dd')

  constructor(billtype: BillType) {
    super()
    this.billtype = billtype
    this.title = this.kind.title
    this.viewname = this.kind.page
  }

  get kind(): BillKind {
    return billKind(this.billtype)
  }

  /** The server has this bill. It may still be loading. */
  get isStored(): boolean {
    return Boolean(this.header.billid || this._request_params.billid)
  }

  get hasEnablePower() { return config.hasPower(this.billtype, PowerType.Enable) }

  get isDraft() { return this.header.status === BillStatus.Draft }
  /** Posted, and not being changed. */
  get isPosted() { return this.header.status === BillStatus.Post && !this.isBillEditState }
  get headerEditable() { return (this.isDraft || this.isBillEditState) && this.hasEnablePower }
  get listEditable() { return this.headerEditable }
  /** An order from the online shop waits for its audit. */
  get shopOrderAuditVisible() { return this.header.fromsys === 1 && this.header.status === BillStatus.ShopOrder }

  // Loading

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.header = this.getDefaultHeader()
    this.doLoadData(this._request_params)
    // Finding the company's printers takes a while. It starts here, so that they are known when somebody prints.
    WebPrintRomoteClientService.start()
  }

  override onShow() {
    super.onShow()
    // A bill that is on its way was sent with its date.
    if (!this.busy) this.followToday()
    this.endScans = readScans(this, this.onScanned)
  }

  override onHide() {
    super.onHide()
    this.endScans?.()
  }

  /**
   * A bill without products takes nothing from a scanned code, but reads it all the same: left alone, a scanner
   * that types would write into the remark, or press a button with the Enter at the end of the code.
   */
  onScanned(_code: string) {
    tools.playMusic('scan_fail')
  }

  /** A new bill belongs to the day on which its first input is made. It may have been left open since yesterday. */
  override setDataChanged(changed: boolean) {
    if (changed) this.followToday()
    super.setDataChanged(changed)
  }

  private followToday() {
    if (this.dataChanged || this.isStored || this.mayBeStored || this.header.billdate !== this.today) return
    this.header.billdate = this.today = date(new Date(), 'yyyy-MM-dd')
  }

  /** The header of a new bill. A loaded bill takes most of its missing fields from here, too. */
  getDefaultHeader(): Header {
    const { CID, CFullName } = config.getCurentUser()
    return {
      ...newHeader(this.billtype),
      cid: CID || 0,
      cfullname: CFullName || '',
      billdate: date(new Date(), 'yyyy-MM-dd'),
      attachmentList: [],
    } as BillHeader as Header
  }

  doLoadData(params: Row) {
    // The header and lines of a return were prepared from the posted bill, to which it stays linked.
    if (params.isReturnByBill) return this.loadDataSuccess({ billtype: this.billtype, header: params.header, body0: { datasource: params.list } })
    if (params.billid) return void this.doLoadDataByBillId(Number(params.billid))
    if (params.list?.length) this.onListInsert(params.list)
    this.onAfterCreateNew()
  }

  doLoadDataByBillId(billid: number) {
    return this.loadRecord(
      () => billService.getFullData<Line>({ billid, billtype: this.billtype }),
      this.loadDataSuccess,
      LOAD_FAILED,
    )
  }

  loadDataSuccess({ header, body0 }: BillDocument<Line>) {
    this.header = completeHeader(this.getDefaultHeader(), {
      ...header,
      billdate: header.billdate?.slice(0, 10),
      attachmentList: this.attachments.read(header.attachment),
    })
    this.list = body0?.datasource ?? []
  }

  /** Fetches the details of the dealer with whom a new bill was opened. */
  onAfterCreateNew() {
    this.dealerDetails.complete()
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if ((data as Row | undefined)?.reload && this.header.billid) void this.doLoadDataByBillId(this.header.billid)
  }

  // Storing

  /** Runs one action at a time: two at once might store the bill twice, or in two different states. */
  override async exclusive(name: string, run: (this: this) => Promise<unknown>, failure?: string) {
    if (!this.busy) await super.exclusive(name, run, failure)
  }

  /** Names the first thing that a draft still lacks, in the words that the operator reads. */
  protected missing(): string | undefined {
    return undefined
  }

  /** The same for a bill that is submitted or posted. */
  protected missingToPost(): string | undefined {
    return this.missing()
  }

  saveValidate(): boolean | Promise<boolean> {
    return this.isComplete(this.missing())
  }

  postValidate(): boolean | Promise<boolean> {
    return this.isComplete(this.missingToPost())
  }

  private isComplete(missing: string | undefined): boolean {
    this.showMessage(missing)
    return !missing
  }

  /** Saves a draft, submits or posts the bill. A posted bill that was changed is sent by another operation. */
  save(action: SaveAction) {
    return this.exclusive(action, async () => {
      if (!await this.isReady()) return
      if (!await (action === 'draft' ? this.saveValidate() : this.postValidate())) return
      if (!await this.storing.maySend()) return
      await this.sendOrAsk(() => this.storing.send(action, this.getDataForSave()), this.onHandleError)
      this.onAfterSave(action)
    }, '单据保存失败')
  }

  getDataForSave(): BillDocument<Line, Header> {
    this.header.attachment = this.attachments.text
    return { billtype: this.billtype, header: { ...this.header }, body0: { datasource: this.list } }
  }

  /**
   * Handles a refusal of the bill. True sends the bill again, false ends the save without a message, and undefined
   * shows the server's own message.
   */
  async onHandleError({ type }: ApiResult): Promise<boolean | void> {
    if (type !== BillErrorType.Credit) return
    this.showMessage('往来单位信用额度不足')
    return false
  }

  /** Runs when the bill is stored and the header holds its id. */
  onAfterSave(action: SaveAction) {
    const message = this.isBillEditState ? '单据修改成功' : action === 'draft' ? '单据保存成功' : '单据提单成功'
    this.setDataChanged(false)
    this.isBillEditState = false
    // If the page was left meanwhile, only its opener has to load again: it still shows the figures from before.
    if (this._request_params.backFrom || this.kind.fromOrder || this.wasLeft) this.finish({ reload: true })
    else void this.doLoadDataByBillId(this.header.billid)
    // A changed delivery or goods receipt needs no message: its page closes, and the list behind it shows the change.
    if (!this.kind.fromOrder) showToast(message)
  }

  override get mayBeStored() {
    return this.storing.uncertain
  }

  openHistory() {
    // While it is uncertain whether the bill was stored, the page stays open below the history: what was typed may
    // still be needed. Deliveries and goods receipts stay open, too.
    if (this.mayBeStored) this.openView(this.kind.history, this.whereStored)
    else if (this.kind.fromOrder) this.openView(this.kind.history)
    else void this.replaceView(this.kind.history)
  }

  /** The conditions by which the history lists this bill and copies of it, drafts included. */
  private get whereStored() {
    const [begindate, enddate] = [this.header.billdate, date(new Date(), 'yyyy-MM-dd')].sort()
    return { status: '-1', begindate, enddate }
  }

  onModifyClick() {
    this.isBillEditState = true
  }

  /** Opens a copy of the bill in place of this page. */
  copybill() {
    return this.exclusive('copy', async () => {
      if (!await this.mayLeave(false) || !await this.storing.mayMake()) return
      const billid = await this.storing.copy()
      this.setDataChanged(false)
      this.replaceView(this.viewname, { billid })
    })
  }

  onDeleteBill() {
    return this.exclusive('delete', async () => {
      const { deletion } = this.storing
      if (!deletion || !await this.agrees({ content: '确定删除本单?' })) return
      await deletion().catch((error: unknown) => {
        // Without an answer it is unknown whether the bill was deleted: reloading it shows that.
        if (error instanceof NoAnswer) void this.doLoadDataByBillId(this.header.billid)
        throw error
      })
      this.finish({ reload: true })
    }, '删除单据失败!')
  }

  // Lines

  /** Makes lines of rows that were chosen or scanned, or that the opening page passed. */
  abstract onListInsert(rows: object[]): unknown

  /** Runs after any change of the lines. Subclasses add up their totals first. */
  onListChanged() {
    this.setDataChanged(true)
  }

  /** Removes a line if the operator agrees. Returns false if it stays, or was already removed while the question was open. */
  protected async confirmRemoval(index: number, question: string, nameOf: (line: Line) => string): Promise<boolean> {
    const line = this.list[index]
    if (!line || !await this.showConfirm(question, nameOf(line))) return false
    const at = this.list.indexOf(line)
    if (at >= 0) this.list.splice(at, 1)
    return at >= 0
  }

  // Payments

  /** The amount to be paid from both accounts together. */
  get due(): number {
    return 0
  }

  /** The amount by which the payments exceed the bill. */
  get overpaid() { return Math.max(0, -this.payments.rest) }

  onMoney1Changed(value: unknown, old: unknown) {
    if (value !== old) this.setDataChanged(true)
  }

  onMoney2Changed(value: unknown, old: unknown) { this.onMoney1Changed(value, old) }
  onMoney1CompleteClick() { this.payRest('money1') }
  onMoney2CompleteClick() { this.payRest('money2') }
  protected payRest(field: PaidField) { this.payments.complete(field) }

  // Other fields of the header

  onCidChanged({ cid, fullname }: { cid: number, fullname: string }) {
    if (cid !== this.header.cid) this.setDataChanged(true)
    Object.assign(this.header, { cid, cfullname: fullname })
  }

  onDateChanged(date: string, old: unknown) {
    // A date that was chosen stays, also if it is the one that the bill had.
    this.today = ''
    if (date !== (old ?? '')) this.setDataChanged(true)
  }

  onRemarkInput(remark: string) {
    this.header.remark = remark
    this.setDataChanged(true)
  }
}
