import { markRaw } from 'vue'
import type { Row } from '@/base/BasePage'
import { RecordPageBase } from '@/base/RecordPageBase'
import { Unanswered } from '@/base/Unanswered'
import type { BillDocument } from '@/core/bills/BillDocument'
import { BillErrorType } from '@/core/bills/BillErrorType'
import { type Attachment, type BillHeader, completeHeader, newHeader } from '@/core/bills/BillHeader'
import { type BillKind, billKind, type SaveAction } from '@/core/bills/billKinds'
import { BillStatus } from '@/core/bills/BillStatus'
import type { BillType } from '@/core/bills/BillType'
import { type DealerInfo, dealerFields } from '@/core/bills/DealerInfo'
import { config } from '@/core/config'
import { date } from '@/core/formatter'
import { showModal, showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { type ApiReply, ApiResult, NoAnswer } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { billService, type Stored } from '@/services/billService'

const LOAD_FAILED = '单据加载失败，请检查网络后重试'

/** One bill on its page: made or loaded, stored, copied and deleted. */
export abstract class StoredBill<Line extends object = Row, Header extends BillHeader = BillHeader> extends RecordPageBase {
  override pagetype = '单据'
  override leaveQuestion = { content: '确定退出开单吗?', confirmText: '继续退出' }
  readonly billtype: BillType
  header = newHeader(0) as Header
  list: Line[] = []
  /** A posted bill is being changed. */
  isBillEditState = false
  /** Attachments as they came, where they can't be read: they go back like that. */
  private foreignAttachment = ''
  protected unanswered = markRaw(new Unanswered())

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

  // Loading

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.header = this.getDefaultHeader()
    this.doLoadData(this._request_params)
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
    if (params.billid) return void this.doLoadDataByBillId(Number(params.billid))
    if (params.list?.length) this.onListInsert(params.list)
    this.onAfterCreateNew()
  }

  /** Rows that were chosen, scanned or brought by the opener become lines. */
  abstract onListInsert(rows: object[]): unknown

  doLoadDataByBillId(billid: number) {
    return this.loadRecord(
      () => billService.getFullData<Line>({ billid, billtype: this.billtype }),
      this.loadDataSuccess,
      LOAD_FAILED,
    )
  }

  loadDataSuccess({ header, body0 }: BillDocument<Line>) {
    const attachmentList = attachmentsOf(header.attachment)
    this.foreignAttachment = attachmentList ? '' : header.attachment ?? ''
    this.header = completeHeader(this.getDefaultHeader(), {
      ...header,
      billdate: header.billdate?.slice(0, 10),
      attachmentList: attachmentList ?? [],
    })
    this.list = body0?.datasource ?? []
  }

  /** Completes a new bill that has a dealer already. */
  onAfterCreateNew() {
    const { did } = this.header
    if (!did) return
    const details = this.fetchDealer(did, dealer => Object.assign(this.header, dealerFields(dealer)))
    // The bill does without them.
    this.hold(details.catch(() => {}))
  }

  /** Late details are dropped: another dealer may have been chosen since. */
  protected async fetchDealer(did: number, take: (this: this, dealer: DealerInfo) => void) {
    const before = this.header.did
    const { data } = await this.latest('dealer', baseinfoService.getDealerInfo<DealerInfo | undefined>({ did }))
    if (!data) throw new ApiResult('error')
    if (this.header.did === before) take.call(this, data)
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
      const isNew = !this.header.billid
      if (isNew && !await this.unanswered.mayRepeat()) return

      const operation = this.operationOf(action)
      const { data } = await this.sendOrAsk(
        () => this.unanswered.note(billService[operation](this.getDataForSave()).then(reply => isNew ? named(reply) : reply), isNew),
        this.onHandleError,
      )
      // From here on it is this bill, whatever becomes of the reload.
      this.header.billid = data?.billid || this.header.billid
      if (operation !== 'save') this.header.status = BillStatus.Post
      this.onAfterSave(action)
    }, '单据保存失败')
  }

  private operationOf(action: SaveAction) {
    if (action === 'draft') return 'save'
    return this.header.status === BillStatus.Draft ? action : this.kind.modifyPosted
  }

  getDataForSave(): BillDocument<Line, Header> {
    const { attachmentList } = this.header
    this.header.attachment = attachmentList?.length ? JSON.stringify(attachmentList) : this.foreignAttachment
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
    if (this._request_params.backFrom) this.finish({ reload: true })
    else void this.doLoadDataByBillId(this.header.billid)
    showToast(message)
  }

  openHistory() {
    // Who looks there whether the bill was stored may need what was typed. Deliveries are only looked at.
    if (this.unanswered.noted || this.kind.fromOrder) this.openView(this.kind.history)
    else void this.replaceView(this.kind.history)
  }

  onModifyClick() {
    this.isBillEditState = true
  }

  /** The copy takes this page's place. */
  copybill() {
    return this.exclusive('copy', async () => {
      if (!await this.mayLeave(false) || !await this.unanswered.mayRepeat()) return
      const { billid } = this.header
      const { data } = await this.unanswered.note(billService.copyBill({ billid, billtype: this.billtype }).then(named))
      this.setDataChanged(false)
      this.replaceView(this.viewname, { billid: data.billid })
    })
  }

  onDeleteBill() {
    return this.exclusive('delete', async () => {
      const { billid, status } = this.header
      const operation = status === BillStatus.Draft ? 'deleteBill' : status === BillStatus.Post && this.kind.deletePosted
      if (!billid || !operation) return
      if (await showModal({ content: '确定删除本单?' }) !== 'confirm') return
      await billService[operation](billid, this.billtype)
      this.finish({ reload: true })
    }, '删除单据失败!')
  }
}

/** A new bill that the answer doesn't name is stored all the same: sent again, it would be stored twice. */
export function named(reply: ApiReply<Stored | undefined>): ApiReply<Stored> {
  const { data } = reply
  if (!data?.billid) throw new NoAnswer()
  return { ...reply, data }
}

/** Nothing, where the text is none of ours. */
function attachmentsOf(text: string | undefined): Attachment[] | undefined {
  if (!text) return []
  try {
    const list: unknown = JSON.parse(text)
    return Array.isArray(list) ? list as Attachment[] : undefined
  }
  catch {
    return undefined
  }
}
