import { markRaw, watch } from 'vue'
import { cancelDialog, type DialogOptions, showToast } from '@/platform/feedback'
import type { PageQuery } from '@/platform/pages'
import { Aborted, type ApiReply, ApiResult, isApiResult, NoAnswer } from '@/services/ApiResult'
import request, { type UploadReply } from '@/services/request'
import { session } from '@/services/session'
import { BasePage } from './BasePage'

const MOMENT = 500
const LOAD_FAILED = '获取详情失败，请检查网络重新打开'

/** Failures of which nobody is told. */
const silent = new Set(['abort', 'logoff'])

export interface ChosenFile { tempPath: string, md5: string }
type StoredFile = UploadReply & { md5: string }

/**
 * A page that holds one record of the server's while the operator works on it: an editor, a bill.
 * Leaving asks first, and nothing is stored through `exclusive` while the record is not there.
 */
export abstract class RecordPageBase extends BasePage {
  /** The page holds something that was not saved. */
  dataChanged = false
  leaveQuestion: DialogOptions = { title: '确定退出吗?', confirmText: '继续退出' }
  /** Where the record is. A new one is there from the start. */
  record: 'there' | 'loading' | 'failed' = 'there'
  /** Why it did not come. */
  loadFailure = ''
  /** Chosen files on their way to the service. */
  uploads: ChosenFile[] = []
  private repeatLoad?: () => Promise<void>
  private asking = false
  private closing = markRaw(new AbortController())
  private underWay = markRaw(new Set<Promise<boolean>>())
  private filling = false

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    // A reload in the browser would take the input along: there the browser asks.
    window.addEventListener('beforeunload', event => this.dataChanged && event.preventDefault(), { signal: this.closing.signal })
  }

  /** All that is typed and chosen on this page: a change of it is unsaved until it is stored. */
  protected get input(): unknown {
    return undefined
  }

  /** Nobody types before the page is on display. */
  override onReady() {
    super.onReady()
    watch(() => this.input, () => this.filling || this.setDataChanged(true), { deep: true, flush: 'sync' })
  }

  /** What the page puts into its input by itself, such as a code, is nothing that the operator could lose. */
  fill(run: () => void) {
    this.filling = true
    try {
      run()
    }
    finally {
      this.filling = false
    }
  }

  private get left(): boolean {
    return this.closing.signal.aborted
  }

  /** Something is being stored: what is typed meanwhile would be lost. */
  get busy(): boolean {
    return Object.values(this.operationStatus).includes(true)
  }

  /** A bill was sent, and nobody answered. */
  get mayBeStored(): boolean {
    return false
  }

  /**
   * Fetches the record and gives it to `take`. An answer without one is a failure, and so is an `ApiResult`
   * that `take` throws. `x-record` shows how it stands.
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
      // Left, or asked for anew.
      if (error instanceof Aborted) return
      this.record = 'failed'
      this.loadFailure = (isApiResult(error) && error.msg) || failure
      if (!isApiResult(error)) throw error
    }
  }

  /** Asks again for the record that did not come. */
  async reloadRecord() {
    await this.repeatLoad?.()
  }

  /** What was never loaded can't be saved over what the server holds. */
  override async exclusive(name: string, run: (this: this) => Promise<unknown>, failure?: string) {
    if (this.record === 'loading') return this.showMessage('正在加载...')
    if (this.record === 'failed') return this.showMessage(this.loadFailure)
    await super.exclusive(name, async () => {
      try {
        await run.call(this)
      }
      catch (error) {
        if (!this.left) throw error
        // It may be stored all the same, and whoever shows the record below would go on from the old one.
        if (error instanceof NoAnswer) this.finish()
        throw this.toldAfterLeaving(error, failure)
      }
      finally {
        this.endLeaveQuestion()
      }
    }, failure)
  }

  /** On another page a refusal alone would not tell that the record was given up with it. */
  private toldAfterLeaving(error: unknown, failure = '') {
    if (!isApiResult(error) || error instanceof NoAnswer || silent.has(error.type)) return error
    const lost = this.dataChanged ? '刚才填写的内容没有保存' : '操作没有完成'
    return new ApiResult(error.type, `${error.msg || failure}\n已退出，${lost}`.trim())
  }

  /**
   * Sends, and sends again for as long as the server refuses and `overrule` answers true: the operator wants
   * it in spite of that. False means that they don't, and know about it. Without an answer the refusal is
   * passed on like any other failure, and so it is once the page was left.
   */
  async sendOrAsk<T>(send: () => Promise<T>, overrule: (this: this, refusal: ApiResult) => Promise<boolean | void>): Promise<T> {
    for (;;) {
      try {
        return await send()
      }
      catch (error) {
        if (!isApiResult(error) || silent.has(error.type) || this.left) throw error
        this.endLeaveQuestion()
        const again = await overrule.call(this, error)
        if (again === false) throw new Aborted()
        if (!again) throw error
      }
    }
  }

  /** The record is sent only when this has ended. Where it fails the operator has been told, and the page stays. */
  hold(work: Promise<unknown>) {
    const end: Promise<boolean> = work
      .then(() => true, error => error instanceof Aborted)
      .finally(() => this.underWay.delete(end))
    this.underWay.add(end)
  }

  /** Not once the page was left: prices and the like no longer come then. Whoever left it while it was to be stored must know. */
  protected async isReady(): Promise<boolean> {
    while (this.underWay.size) {
      if ((await Promise.all(this.underWay)).includes(false)) return false
    }
    if (this.left && session.value.s) showToast('已退出，刚才填写的内容没有保存')
    return !this.left
  }

  /** Uploads the chosen files that the record doesn't have yet. */
  uploadNew(chosen: ChosenFile[], known: { md5?: string }[] = [], take: (stored: StoredFile[]) => void, failure: string) {
    const digests = new Set([...known, ...this.uploads].map(({ md5 }) => md5))
    const fresh = chosen.filter(({ md5 }) => !digests.has(md5) && digests.add(md5))
    if (fresh.length < chosen.length) showToast('已过滤重复文件')
    if (!fresh.length) return
    this.setDataChanged(true)
    this.uploads.push(...fresh)
    this.hold(request.uploader(fresh).then((replies) => {
      // By their digests the same files are known when they are chosen again.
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

  /** What the question was about is decided: the record has been stored meanwhile, or refused. */
  private endLeaveQuestion() {
    if (this.asking) cancelDialog()
    this.asking = false
  }

  override async onBackClick() {
    if (await this.mayLeave()) super.onBackClick()
  }

  /** What takes this page's place takes its unsaved input away too. */
  override async replaceView(name: string, data: object = {}) {
    if (await this.mayLeave()) super.replaceView(name, data)
  }

  protected async mayLeave(storing = this.busy): Promise<boolean> {
    if (!this.dataChanged) return true
    if (this.asking) return false
    this.asking = true
    const question = { ...this.leaveQuestion }
    if (storing) Object.assign(question, { title: '正在保存，确定退出吗?', content: '' })
    else if (this.mayBeStored) question.title = '没有收到服务器的答复，单据可能已经保存'
    const leaves = await this.agrees(question)
    this.asking = false
    return leaves
  }

  /** Where each change is stored at once, leaving waits for it, but only for a moment: then it asks. */
  protected async waitAMoment(storing: Promise<unknown>) {
    await Promise.race([storing, this.pause(MOMENT)])
  }

  /** The question comes before any open overlay. */
  override onBackPress(): boolean {
    if (!this.dataChanged) return super.onBackPress()
    void this.onBackClick()
    return true
  }

  override onUnload() {
    super.onUnload()
    this.closing.abort()
    if (this.dataChanged && !session.value.s) showToast('登录已失效，刚才填写的内容没有保存')
  }
}
