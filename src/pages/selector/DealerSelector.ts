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

/** The fields of the dialog that adds a customer or supplier. */
interface QuickDealer {
  code: string
  fullname: string
  /** The customer's level; suppliers have none. */
  dealertypeid: number | string
  tfullname: string
  contactor: { name: string, mobile: string, address: string }
  /** The service was asked for a code, which will overwrite the field: until then nobody types there. */
  awaitsCode: boolean
}

const blank = (): QuickDealer =>
  ({ code: '', fullname: '', dealertypeid: '', tfullname: '', contactor: { name: '', mobile: '', address: '' }, awaitsCode: false })

/** Picks a customer or a supplier from the tree of dealers; a missing one can be added. */
export abstract class DealerSelector extends SelectorPageBase<DealerRow> {
  abstract bastype: 'customer' | 'supplier'
  /** "客户" or "供应商", for texts on the screen. */
  abstract noun: string
  override target = 'qx.erp.bll.bas.dealer.search'
  override primaryKey = 'did'
  override queryparentKeyPairs = { parid: 'did' }
  /** Whether a missing dealer can be added here. Bills may need a new one, reports don't. */
  billType = true
  /** The dialog that adds a dealer is open. */
  adding = false
  quick = blank()
  /** If the service doesn't answer, the list behind the dialog shows whether the dealer was stored. */
  private sender = new RecordSender(() => this.showAdded(this.quick.fullname))

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.billType = this._request_params.billType ?? true
  }

  override onReady() {
    super.onReady()
    this.control<{ showView(): void }>('searchbar')?.showView()
  }

  /** Closes the dialog first. The base class would close the search bar, which was opened earlier. */
  override onBackPress(): boolean {
    if (!this.adding) return super.onBackPress()
    this.adding = false
    return true
  }

  override get firstStep() {
    return this.billType ? { text: `添加${this.noun}`, take: () => this.showQuickAdd() } : undefined
  }

  /** While a dealer is still being stored, the dialog opens with that dealer instead of empty fields. */
  showQuickAdd() {
    if (!this.operationStatus.add) {
      this.quick = blank()
      this.sender.forget()
      void this.getNewCode()
    }
    this.adding = true
  }

  async getNewCode() {
    const { quick } = this
    quick.awaitsCode = true
    try {
      const { data } = await this.latest('code', baseinfoService.getNewCode({
        data: { parentid: this.parentid },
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

  /** The message about the first required field that is still empty. */
  protected missing(): string | undefined {
    if (!this.quick.fullname) return `请录入${this.noun}名称!`
    if (!this.quick.code) return `请录入${this.noun}编号!`
  }

  protected record(): Row {
    const { code, fullname, contactor } = this.quick
    return { code, fullname, parentid: this.parentid, contactorlist: [{ ...contactor, usetype: 1 }] }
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

  /** Id of the open category; undefined at the top of the tree. */
  private get parentid() {
    return this.openCategory?.did
  }
}
