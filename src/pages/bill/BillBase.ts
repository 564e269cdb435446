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
import { tools } from '@/store/tools'
import { BillAttachments } from './parts/BillAttachments'
import { BillOffers } from './parts/BillOffers'
import { BillPrinting } from './parts/BillPrinting'
import { BillStoring } from './parts/BillStoring'
import { DealerDetails } from './parts/DealerDetails'
import { type PaidField, Payments } from './parts/Payments'

const LOAD_FAILED = '单据加载失败，请检查网络后重试'

/**
 * One bill on its page: made or loaded, changed and stored. Each page passes its type to the constructor
 * and overrides the steps that differ; what a bill has besides are its parts.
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

  constructor(billtype: BillType) {
    super()
    this.billtype = billtype
    this.title = this.kind.title
    this.viewname = this.kind.page
  }

  get kind(): BillKind {
    return billKind(this.billtype)
  }

  /** The server has this bill, which may still be on its way. */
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
    // The printers are found by the time somebody prints.
    WebPrintRomoteClientService.start()
  }

  override onShow() {
    super.onShow()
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

  /** The header of a new bill. What a loaded one lacks comes from here too. */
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
    // A return of a posted bill comes prepared, and stays linked to that.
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

  /** Completes a new bill that has a dealer already. */
  onAfterCreateNew() {
    this.dealerDetails.complete()
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if ((data as Row | undefined)?.reload && this.header.billid) void this.doLoadDataByBillId(this.header.billid)
  }

  // Storing

  /** Two actions at once might store one bill twice, or each its own state of it. */
  override async exclusive(name: string, run: (this: this) => Promise<unknown>, failure?: string) {
    if (!this.busy) await super.exclusive(name, run, failure)
  }

  /** The first thing that a draft still lacks, as the operator is told. */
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

  /** Keeps a draft, submits or posts; a posted bill that was changed goes its own way. */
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
   * Answers a refusal: true sends the bill again, false ends it quietly, nothing has it told in the
   * server's words.
   */
  async onHandleError({ type }: ApiResult): Promise<boolean | void> {
    if (type !== BillErrorType.Credit) return
    this.showMessage('往来单位信用额度不足')
    return false
  }

  /** The bill is stored, and the header names it. */
  onAfterSave(action: SaveAction) {
    const message = this.isBillEditState ? '单据修改成功' : action === 'draft' ? '单据保存成功' : '单据提单成功'
    this.setDataChanged(false)
    this.isBillEditState = false
    if (this._request_params.backFrom || this.kind.fromOrder) this.finish({ reload: true })
    else void this.doLoadDataByBillId(this.header.billid)
    // A changed delivery shows in the list to which its page gives way.
    if (!this.kind.fromOrder) showToast(message)
  }

  override get mayBeStored() {
    return this.storing.uncertain
  }

  openHistory() {
    // Who looks there whether the bill was stored may need what was typed. Deliveries are only looked at.
    if (this.mayBeStored) this.openView(this.kind.history, this.whereStored)
    else if (this.kind.fromOrder) this.openView(this.kind.history)
    else void this.replaceView(this.kind.history)
  }

  /** The history as it shows this bill or a copy of it, drafts too. */
  private get whereStored() {
    const [begindate, enddate] = [this.header.billdate, date(new Date(), 'yyyy-MM-dd')].sort()
    return { status: '-1', begindate, enddate }
  }

  onModifyClick() {
    this.isBillEditState = true
  }

  /** The copy takes this page's place. */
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
        // Without an answer the bill itself tells whether it is gone.
        if (error instanceof NoAnswer) void this.doLoadDataByBillId(this.header.billid)
        throw error
      })
      this.finish({ reload: true })
    }, '删除单据失败!')
  }

  // Lines

  /** Rows that were chosen, scanned or brought by the opener become lines. */
  abstract onListInsert(rows: object[]): unknown

  /** After any change of the lines: derived pages sum them up first. */
  onListChanged() {
    this.setDataChanged(true)
  }

  /** A line that went while the operator was asked about it is gone already. */
  protected async confirmRemoval(index: number, question: string, nameOf: (line: Line) => string): Promise<boolean> {
    const line = this.list[index]
    if (!line || !await this.showConfirm(question, nameOf(line))) return false
    const at = this.list.indexOf(line)
    if (at >= 0) this.list.splice(at, 1)
    return at >= 0
  }

  // Payments

  /** What both accounts together are to pay. */
  get due(): number {
    return 0
  }

  /** What was paid beyond the bill. */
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
    if (date !== (old ?? '')) this.setDataChanged(true)
  }

  onRemarkInput(remark: string) {
    this.header.remark = remark
    this.setDataChanged(true)
  }
}
