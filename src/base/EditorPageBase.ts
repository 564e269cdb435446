import { cancelDialog, showModal, showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { type ApiReply, isApiResult } from '@/services/ApiResult'
import { type BaseInfoRequest, baseinfoService } from '@/services/baseinfoService'
import { BasePage, type Row } from './BasePage'

const LOAD_FAILED = '获取详情失败，请检查网络重新打开'

/**
 * Adds or modifies one record of base information. A derived editor overrides the steps that differ
 * (`isExisting`, `getParam`, `onAfterDataLoad`, `getNewCode`, `getInitData`) and runs whatever it
 * stores through `exclusive`, which refuses while the record is not there.
 */
export class EditorPageBase<T extends object = Row> extends BasePage {
  values = {} as T
  /** "add" or "modify", fixed at load. */
  override pagetype = 'add'
  /** The kind of base information. */
  bastype = ''
  /** The field of the opener's record that names the record to modify. */
  primaryKey = 'id'
  /** The form holds something that was not saved. */
  dataChanged = false
  private record: 'there' | 'loading' | 'failed' = 'there'
  private asking = false
  /** What the page hands back: it has done its work and is about to close. */
  private done?: { result: unknown }

  /** The record can be deleted. */
  get isShowDel(): boolean {
    return this.isItem && !(this.values as Row).flag
  }

  /** The record was deleted and can be restored. */
  get isShowReturnTo(): boolean {
    return this.isItem && Boolean((this.values as Row).flag)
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
      void this.getNewCode()
      this.getInitData()
    }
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
      const values = this.values as Row
      for (const [field, value] of Object.entries(taken(data))) {
        if (values[field] === before[field]) values[field] = value
      }
    }
    catch (error) {
      this.showFailure(error, '获取编码失败，请手动录入')
    }
  }

  async getOne() {
    this.record = 'loading'
    try {
      const { data } = await this.latest('record', baseinfoService.getInfoDetails<Row>(this.getParam()))
      this.record = 'failed'
      if (!data) return this.showMessage(LOAD_FAILED)
      this.onAfterDataLoad(data)
      this.record = 'there'
    }
    catch (error) {
      // Left, or asked for anew.
      if (isApiResult(error) && error.type === 'abort') return
      this.record = 'failed'
      this.showFailure(error, LOAD_FAILED)
    }
  }

  onAfterDataLoad(data: Row) {
    this.values = { ...data } as T
  }

  /** What was never loaded can't be saved over what the server holds. */
  override async exclusive(name: string, run: (this: this) => Promise<unknown>, failure?: string) {
    if (this.record === 'loading') return this.showMessage('正在加载...')
    if (this.record === 'failed') return this.showMessage(LOAD_FAILED)
    await super.exclusive(name, run, failure)
  }

  /** Deletes the record (1) or restores it (0). The one on the page keeps its own flag until it is done. */
  setEnable(flag: 0 | 1) {
    return this.exclusive('save', async () => {
      const { data } = await baseinfoService.setenable({ data: { ...this.values, flag }, bastype: this.bastype })
      if (!data) return
      this.onEnableSet()
      await this.finishSoon(flag ? '删除成功！' : '恢复成功！', { success: true })
    })
  }

  /** The server has deleted or restored the record. */
  onEnableSet() {}

  /** Says what was done, and closes once that could be read. Whoever leaves sooner takes the result along. */
  finishSoon(message: string, result: unknown, ms = 1000): Promise<void> {
    this.done = { result }
    this.dataChanged = false
    showToast(message)
    return new Promise(resolve => this.after(ms, () => {
      this.finish(result)
      resolve()
    }))
  }

  setDataChanged(changed: boolean) {
    this.dataChanged = changed
  }

  override async onBackClick() {
    if (this.done) return this.finish(this.done.result)
    if (this.dataChanged && !await this.confirmLeaving()) return
    super.onBackClick()
  }

  private async confirmLeaving(): Promise<boolean> {
    this.asking = true
    const answer = await showModal({ title: '确定退出吗?', confirmText: '继续退出' })
    this.asking = false
    return answer === 'confirm'
  }

  /** The question comes before any open overlay. */
  override onBackPress(event: { from: string }): boolean | void {
    if (event.from !== 'backbutton' || !(this.dataChanged || this.done)) return super.onBackPress(event)
    void this.onBackClick()
    return true
  }

  override onUnload() {
    super.onUnload()
    // A save that was under way has closed the page in the meantime.
    if (this.asking) cancelDialog()
  }
}
