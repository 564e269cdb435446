import type { PageQuery } from '@/platform/pages'
import type { ApiReply } from '@/services/ApiResult'
import { type BaseInfoRequest, baseinfoService } from '@/services/baseinfoService'
import type { Row } from './BasePage'
import { RecordPageBase } from './RecordPageBase'

/**
 * Adds or modifies one record of base information. A derived editor overrides the steps that differ
 * (`isExisting`, `getParam`, `onAfterDataLoad`, `getNewCode`, `getInitData`) and stores everything
 * through `exclusive`.
 */
export class EditorPageBase<T extends object = Row> extends RecordPageBase {
  values = {} as T
  /** "add" or "modify", fixed at load. */
  override pagetype = 'add'
  /** The operator's word for such a record. The title puts "新增" or "编辑" before it. */
  noun = ''
  /** The kind of base information. */
  bastype = ''
  /** The parameter with the id of the record to modify. */
  primaryKey = 'id'

  protected override get input(): unknown {
    return this.values
  }

  /** The record can be deleted. */
  get isShowDel(): boolean {
    return this.isItem && !(this.values as Row).flag
  }

  /** The record was deleted and can be restored. */
  get isShowReturnTo(): boolean {
    return this.isItem && Boolean((this.values as Row).flag)
  }

  /** The record can be edited and saved; otherwise the form is read-only. */
  get isShowSave(): boolean {
    return true
  }

  /** An existing record that is loaded and no category. */
  private get isItem(): boolean {
    return this.pagetype === 'modify' && this.record === 'there' && !(this.values as Row).isparent
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    if (this.isExisting()) {
      this.pagetype = 'modify'
      void this.getOne()
    }
    else {
      this.pagetype = 'add'
      this.hold(this.getNewCode())
      this.getInitData()
    }
    if (this.noun) this.title = (this.pagetype === 'add' ? '新增' : '编辑') + this.noun
  }

  /** The opener names a record to change. Otherwise the editor adds one. */
  isExisting(): boolean {
    return Boolean(this._request_params[this.primaryKey])
  }

  /** Tells the server which record is meant, or only of which kind a new one is. */
  getParam(): BaseInfoRequest {
    const { bastype, primaryKey } = this
    const id: unknown = this._request_params[primaryKey]
    return id ? { bastype, data: { [primaryKey]: id } } : { bastype }
  }

  /** Prepares a new record. */
  getInitData() {}

  getNewCode(extra: object = {}, taken?: (blank: Row) => Row) {
    return this.takeCode(baseinfoService.getNewCode({ ...this.getParam(), ...extra }), taken)
  }

  /**
   * Fills in a proposed code, or the fields that `taken` picks from the blank record that comes with it.
   * Only the latest proposal counts, and a field that was changed meanwhile stays as it is.
   */
  protected async takeCode(proposal: Promise<ApiReply<{ code?: string }>>, taken = ({ code }: Row): Row => ({ code: code ?? '' })) {
    const before: Row = { ...this.values }
    try {
      const { data } = await this.latest('code', proposal)
      if (!data) return
      this.fill(() => {
        const values = this.values as Row
        for (const [field, value] of Object.entries(taken(data))) {
          if (values[field] === before[field]) values[field] = value
        }
      })
    }
    catch (error) {
      this.showFailure(error, '获取编码失败，请手动录入')
    }
  }

  async getOne() {
    await this.loadRecord<Row>(() => baseinfoService.getInfoDetails(this.getParam()), this.onAfterDataLoad)
  }

  onAfterDataLoad(data: Row) {
    this.values = { ...data } as T
  }

  /** Deletes the record (1) or restores it (0). `values` keeps its own flag, in case the server refuses. */
  setEnable(flag: 0 | 1) {
    return this.exclusive('save', async () => {
      const { data } = await baseinfoService.setenable(this.enableRequest(flag))
      if (!this.isEnableSet(data)) return
      this.onEnableSet()
      this.finishWith(flag ? '删除成功！' : '恢复成功！', { success: true })
    })
  }

  protected enableRequest(flag: 0 | 1): BaseInfoRequest {
    return { data: { ...this.values, flag }, bastype: this.bastype }
  }

  /** Whether the server has deleted or restored the record. For most kinds it returns the record if it has, else nothing. */
  protected isEnableSet(data: unknown): boolean {
    return Boolean(data)
  }

  /** Lets the operator choose the record's category, with the present one chosen at first. `onOther` runs if they choose another. */
  protected openCategories(data: { title: string, root?: string }, onOther?: (this: this) => void) {
    const { parentid: present } = this.values as Row
    this.openSelector('dealerclassfiy', { bastype: this.bastype, present, ...data }, ({ parentid, parentfullname }) => {
      if (String(parentid || 0) === String(present || 0)) return
      Object.assign(this.values, { parentid, parentfullname })
      onOther?.call(this)
    })
  }

  /** "取消" closes the page with an empty result, and asks about unsaved input like going back. */
  async cancel() {
    if (await this.mayLeave()) this.finish()
  }

  async onDeleteClick() {
    if (await this.showConfirm('是否确认删除？', '')) await this.setEnable(1)
  }

  /** Runs when the server has deleted or restored the record. */
  onEnableSet() {}
}
