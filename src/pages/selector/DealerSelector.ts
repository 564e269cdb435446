import type { Row } from '@/base/BasePage'
import { type SelectorRow, SelectorPageBase } from '@/base/SelectorPageBase'
import { showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { baseinfoService } from '@/services/baseinfoService'
import { RecordSender } from '../baseinfo/RecordSender'

export interface DealerRow extends SelectorRow {
  did: number | string
  fullname: string
  c_mobile?: string
}

/** What is typed to add a dealer on the spot. */
interface QuickDealer {
  code: string
  fullname: string
  /** The level, which only customers have. */
  dealertypeid: number | string
  tfullname: string
  contactor: { name: string, mobile: string, address: string }
  /** A code is on its way, and takes the place of whatever stands in the field. */
  awaitsCode: boolean
}

const blank = (): QuickDealer =>
  ({ code: '', fullname: '', dealertypeid: '', tfullname: '', contactor: { name: '', mobile: '', address: '' }, awaitsCode: false })

/** Picks a customer or a supplier from the tree of dealers; a missing one can be added. */
export abstract class DealerSelector extends SelectorPageBase<DealerRow> {
  abstract bastype: 'customer' | 'supplier'
  /** What the operator calls such a dealer. */
  abstract noun: string
  override target = 'qx.erp.bll.bas.dealer.search'
  override primaryKey = 'did'
  override queryparentKeyPairs = { parid: 'did' }
  /** Dealers can be added: bills need new ones, reports don't. */
  billType = true
  /** The dialog that adds one is open. */
  adding = false
  quick = blank()
  private sender = this.newSender()

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.billType = this._request_params.billType ?? true
  }

  override onReady() {
    super.onReady()
    this.control<{ showView(): void }>('searchbar')?.showView()
  }

  /** The dialog goes before the search bar, which was there first. */
  override onBackPress(): boolean {
    if (!this.adding) return super.onBackPress()
    this.adding = false
    return true
  }

  override get firstStep() {
    return this.billType ? { text: `添加${this.noun}`, take: () => this.showQuickAdd() } : undefined
  }

  /** Whoever looks in again while a dealer is being stored finds that one. */
  showQuickAdd() {
    if (!this.operationStatus.add) {
      this.quick = blank()
      this.sender = this.newSender()
      void this.getNewCode()
    }
    this.adding = true
  }

  async getNewCode() {
    const { quick } = this
    quick.awaitsCode = true
    try {
      const { data } = await this.latest('code', baseinfoService.getNewCode({
        data: { parentid: this.folder },
        bastype: this.bastype,
        isparent: false,
        type: 'add',
        remoteObject: 'qx.erp.bll.bas.baseinfomanager',
        parent: null,
      }))
      quick.code = data?.code ?? ''
    }
    catch (error) {
      this.showFailure(error, '获取编号失败!')
    }
    quick.awaitsCode = false
  }

  /** Without an answer the list behind the dialog shows whether the dealer is there. */
  private newSender() {
    return new RecordSender(() => this.showAdded(this.quick.fullname))
  }

  /** The first thing that is still missing. */
  protected missing(): string | undefined {
    if (!this.quick.fullname) return `请录入${this.noun}名称!`
    if (!this.quick.code) return `请录入${this.noun}编号!`
  }

  /** The record to store. */
  protected record(): Row {
    const { code, fullname, contactor } = this.quick
    return { code, fullname, parentid: this.folder, contactorlist: [{ ...contactor, usetype: 1 }] }
  }

  onAddConfirm() {
    const missing = this.missing()
    if (missing) return this.showMessage(missing)
    return this.exclusive('add', async () => {
      const data = this.record()
      await this.sender.send({ data, bastype: this.bastype, isparent: false }, true)
      showToast(`添加${this.noun}成功!`)
      this.showAdded(data.fullname)
      this.adding = false
    }, `添加${this.noun}失败`)
  }

  /** The open folder's id; none at the top. */
  private get folder() {
    return this.openFolder?.did
  }
}
