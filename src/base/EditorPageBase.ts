import type { PageQuery } from '@/platform/pages'
import type { ApiReply } from '@/services/ApiResult'
import { type BaseInfoRequest, baseinfoService } from '@/services/baseinfoService'
import type { Row } from './BasePage'
import { RecordPageBase } from './RecordPageBase'

/**
 * Adds or modifies one record of base information. A derived editor overrides the steps that differ
 * (`isExisting`, `getParam`, `onAfterDataLoad`, `getNewCode`, `getInitData`) and runs whatever it
 * stores through `exclusive`.
 */
export class EditorPageBase<T extends object = Row> extends RecordPageBase {
  values = {} as T
  /** "add" or "modify", fixed at load. */
  override pagetype = 'add'
  /** What the operator calls such a record: the title says whether one is added or changed. */
  noun = ''
  /** The kind of base information. */
  bastype = ''
  /** The field of the opener's record that names the record to modify. */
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

  /** What is typed can be saved. */
  get isShowSave(): boolean {
    return true
  }

  /** A record of the server's that is no folder. */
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

  /** Whether the opener wants a record changed or a new one. */
  isExisting(): boolean {
    return Boolean(this._request_params[this.primaryKey])
  }

  /** Names the record, or only its kind, to the server. */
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
   * Fills in a proposed code, or what `taken` picks of the blank record around it. Of several
   * proposals under way only the latest counts, and what was typed meanwhile stays.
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

  /** Deletes the record (1) or restores it (0). The one on the page keeps its own flag until it is done. */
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

  /** Most records come back once it is done; an empty answer did nothing. */
  protected isEnableSet(data: unknown): boolean {
    return Boolean(data)
  }

  /** Opens the classes at the record's own: confirmed as it is, that changes nothing. `onOther` follows another one. */
  protected openClasses(data: { title: string, root?: string }, onOther?: (this: this) => void) {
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

  /** The server has deleted or restored the record. */
  onEnableSet() {}
}
