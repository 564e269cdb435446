import { markRaw, watch } from 'vue'
import { cancelDialog, type DialogOptions, feedback, showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { Aborted, type ApiReply, ApiResult, isApiResult, isSilent, NoAnswer } from '@/services/ApiResult'
import { Request, type UploadReply } from '@/services/request'
import { session } from '@/services/session'
import { callsOut } from '@/services/waiting'
import { BasePage } from './BasePage'

const MOMENT = 500
const LOAD_FAILED = '获取详情失败，请检查网络重新打开'

export interface ChosenFile { tempPath: string, md5: string }
type StoredFile = UploadReply & { md5: string }

/**
 * A page on which the operator works on one record: an editor, a bill. Leaving asks about unsaved input,
 * and `exclusive` runs nothing until the record is loaded.
 */
export abstract class RecordPageBase extends BasePage {
  /** The page holds unsaved input. */
  dataChanged = false
  leaveQuestion: DialogOptions = { title: '确定退出吗?', confirmText: '继续退出' }
  /** Whether the record is loaded. A new one is "there" from the start. */
  record: 'there' | 'loading' | 'failed' = 'there'
  /** Why the record could not be loaded. */
  loadFailure = ''
  /** Chosen files that are being uploaded. */
  uploads: ChosenFile[] = []
  private repeatLoad?: () => Promise<void>
  private asking = false
  private closing = markRaw(new AbortController())
  private underWay = markRaw(new Set<Promise<boolean>>())
  private filling = false

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    // Reloading the app in a browser would lose the input: the browser asks first.
    window.addEventListener('beforeunload', event => this.dataChanged && event.preventDefault(), { signal: this.closing.signal })
  }

  /** Everything that the operator types and chooses on this page: any change in it counts as unsaved. */
  protected get input(): unknown {
    return undefined
  }

  /** Watches the input only from here on: nobody can type before the page is drawn. */
  override onReady() {
    super.onReady()
    watch(() => this.input, () => this.filling || this.setDataChanged(true), { deep: true, flush: 'sync' })
  }

  /** For values that the page puts into its input by itself, such as a code: they don't count as unsaved. */
  fill(run: () => void) {
    this.filling = true
    try {
      run()
    }
    finally {
      this.filling = false
    }
  }

  protected get wasLeft(): boolean {
    return this.closing.signal.aborted
  }

  /** An action is running. The page takes no input meanwhile, as it would not be stored. */
  get busy(): boolean {
    return Object.values(this.operationStatus).includes(true)
  }

  /** The record was sent but no answer came, so it may be stored. */
  get mayBeStored(): boolean {
    return false
  }

  /**
   * Loads the record and passes it to `take`. An empty answer counts as a failure, and so does an `ApiResult`
   * that `take` throws. `x-record` shows the state.
   */
  protected async loadRecord<T>(call: () => Promise<ApiReply<T>>, take: (this: this, data: NonNullable<T>) => void, failure = LOAD_FAILED) {
    this.repeatLoad = () => this.loadRecord(call, take, failure)
    this.record = 'loading'
    try {
      const { data } = await this.latest('record', call())
      if (data == null) throw new ApiResult('error')
      this.fill(() => take.call(this, data))
      this.record = 'there'
    }
    catch (error) {
      // The page was left, or the record was requested again.
      if (error instanceof Aborted) return
      this.record = 'failed'
      this.loadFailure = (isApiResult(error) && error.msg) || failure
      if (!isApiResult(error)) throw error
    }
  }

  async reloadRecord() {
    await this.repeatLoad?.()
  }

  /** Runs nothing until the record is loaded: an empty form must not be saved over the server's record. */
  override async exclusive(name: string, run: (this: this) => Promise<unknown>, failure?: string) {
    if (this.record === 'loading') return this.showMessage('正在加载...')
    if (this.record === 'failed') return this.showMessage(this.loadFailure)
    await super.exclusive(name, async () => {
      try {
        await run.call(this)
      }
      catch (error) {
        if (!this.wasLeft) throw error
        // The record may be stored all the same: the opener is told, so that it doesn't go on showing the old one.
        if (error instanceof NoAnswer) this.finish()
        throw this.toldAfterLeaving(error, failure)
      }
      finally {
        this.endLeaveQuestion()
      }
    }, failure)
  }

  /** Adds to a refusal that the input is lost: the operator has left the page, and can't see that there. */
  private toldAfterLeaving(error: unknown, failure = '') {
    if (!isApiResult(error) || error instanceof NoAnswer || isSilent(error)) return error
    const lost = this.dataChanged ? '刚才填写的内容没有保存' : '操作没有完成'
    return new ApiResult(error.type, `${error.msg || failure}\n已退出，${lost}`.trim())
  }

  /**
   * Runs `send`, and repeats it after each refusal for which `overrule` returns true: the operator wants it all
   * the same. If `overrule` returns false the operator has declined, and is told nothing more. If it returns
   * nothing, or the page was left, the refusal is thrown like any other failure.
   */
  async sendOrAsk<T>(send: () => Promise<T>, overrule: (this: this, refusal: ApiResult) => Promise<boolean | void>): Promise<T> {
    for (;;) {
      try {
        return await send()
      }
      catch (error) {
        if (!isApiResult(error) || isSilent(error) || this.wasLeft) throw error
        this.endLeaveQuestion()
        const again = await overrule.call(this, error)
        if (again === false) throw new Aborted()
        if (!again) throw error
      }
    }
  }

  /** `isReady` waits for this work, and nothing is stored if it fails. The caller tells the operator of the failure. */
  hold(work: Promise<unknown>) {
    const end: Promise<boolean> = work
      .then(() => true, error => error instanceof Aborted)
      .finally(() => this.underWay.delete(end))
    this.underWay.add(end)
  }

  /**
   * Waits for all work given to `hold`. False if some of it failed. False too if the page was left, as
   * prices and the like no longer arrive then: the operator is told that the input was not stored.
   */
  protected async isReady(): Promise<boolean> {
    while (this.underWay.size) {
      if ((await Promise.all(this.underWay)).includes(false)) return false
    }
    if (this.wasLeft && session.value.s) showToast('已退出，刚才填写的内容没有保存')
    return !this.wasLeft
  }

  /** Uploads the chosen files that the record doesn't have yet. */
  uploadNew(chosen: ChosenFile[], known: { md5?: string }[] = [], take: (stored: StoredFile[]) => void, failure: string) {
    const digests = new Set([...known, ...this.uploads].map(({ md5 }) => md5))
    const fresh = chosen.filter(({ md5 }) => !digests.has(md5) && digests.add(md5))
    if (fresh.length < chosen.length) showToast('已过滤重复文件')
    if (!fresh.length) return
    this.setDataChanged(true)
    this.uploads.push(...fresh)
    this.hold(Request.uploader(fresh).then((replies) => {
      // The digest shows later whether the same file is chosen again.
      take(replies.map((reply, index) => ({ ...reply, md5: reply.md5 ? String(reply.md5) : fresh[index]!.md5 })))
      this.setDataChanged(true)
    }, (error: unknown) => {
      this.showFailure(error, failure)
      throw error
    }).finally(() => {
      this.uploads = this.uploads.filter(({ md5 }) => !fresh.some(file => file.md5 === md5))
    }))
  }

  setDataChanged(changed: boolean) {
    this.dataChanged = changed
    if (!changed) this.endLeaveQuestion()
  }

  /** Closes the question about leaving, because the record has been stored or refused meanwhile, or its save has a question. */
  private endLeaveQuestion() {
    if (this.asking) cancelDialog()
    this.asking = false
  }

  override async onBackClick() {
    if (await this.mayLeave()) super.onBackClick()
  }

  /** Asks first: unsaved input would be lost with this page. */
  override async replaceView(name: string, data: object = {}) {
    if (await this.mayLeave()) super.replaceView(name, data)
  }

  protected async mayLeave(storing = this.busy): Promise<boolean> {
    if (!this.dataChanged) return true
    if (this.asking) return false
    this.asking = true
    const question = { ...this.leaveQuestion }
    if (storing) Object.assign(question, { title: '正在保存，确定退出吗?', content: '' })
    else if (this.mayBeStored) question.title = '没有收到服务器的答复，\n单据可能已经保存'
    const answer = this.agrees(question)
    // A question of the running save takes the place of this one: behind it, the save would wait unseen.
    const stop = watch(() => storing && feedback.dialogs.length > 1, waits => waits && this.endLeaveQuestion(), { flush: 'sync' })
    const leaves = await answer
    stop()
    this.asking = false
    return leaves
  }

  /** For pages that store each change at once: leaving waits a moment for that before it asks. */
  protected async waitAMoment(storing: Promise<unknown>) {
    await Promise.race([storing, this.pause(MOMENT)])
  }

  /** With unsaved input the back key asks about leaving, even if an overlay is open. */
  override onBackPress(): boolean {
    if (!this.dataChanged) return super.onBackPress()
    void this.onBackClick()
    return true
  }

  override onUnload() {
    super.onUnload()
    this.closing.abort()
    if (!this.dataChanged || session.value.s) return
    // Another window may have ended the session while the record was on its way.
    const sent = this.mayBeStored || (this.busy && callsOut.value > 0)
    showToast(sent ? '登录已失效，刚才填写的内容可能已经保存，请登录后核对' : '登录已失效，刚才填写的内容没有保存')
  }
}
