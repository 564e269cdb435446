import { markRaw, reactive } from 'vue'
import { config } from '@/core/config'
import { finishFrom, goBackWith, navigateFrom, openInPlace, openPage, viewNameOf } from '@/core/navigation'
import { paramsToJson } from '@/core/PageParamStore'
import { UsageTracker } from '@/core/UsageTracker'
import { type DialogOptions, hideToast, showModal, showPrompt, showToast } from '@/platform/feedback'
import type { PageEntry, PageEvents, PageQuery } from '@/platform/pages'
import { Aborted } from '@/services/ApiResult'
import { showFailure } from '@/services/failure'
import { showWaiting } from '@/services/waiting'
import type { PageScope } from './overlay'
import { type Control, type DateRange, type KeyboardOptions, PageControls, type RangeReceiver, fillMapped, recordOf } from './PageControls'

// Rows and records come from the server: their fields are the callers' knowledge.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Row = Record<string, any>

/** Fields of the target, each with the field of the chosen row that fills it. */
export type FieldMapping = Record<string, string>

/** What a page needs of the screen it stands on. */
interface PageHost {
  entry: PageEntry
  /** The page below it. */
  opener?: PageEntry
  scope: PageScope
  refs(): Record<string, unknown>
}

export class BasePage implements PageEvents {
  /** Of the records that page tracking gets, not of the app. */
  appversion = '1.0.0'
  /** The name by which other pages open this one; taken from its route. */
  viewname = ''
  title = ''
  pagetype = ''

  /** The opener's parameter record, the very one that it passed. */
  _request_params: Row = {}

  /** The actions that run just now, by the names under which `exclusive` started them. */
  operationStatus: Record<string, boolean> = {}

  protected host?: PageHost
  private controls!: PageControls<this>
  private selectorCallback?: (result: unknown) => void
  private calls = markRaw(new Map<string, Promise<unknown>>())
  /** Ends what must not outlive the page: timers, pauses, the sign that something is waited for. */
  private endings = markRaw(new Set<() => void>())

  constructor() {
    // Every subclass field lands on the reactive object, and so does `this` in every method.
    const page = reactive(this) as this
    page.controls = markRaw(new PageControls(page))
    return page
  }

  /** Called once by `usePage`. */
  attach(host: PageHost) {
    this.host = markRaw(host)
    this.viewname ||= viewNameOf(host.entry.route)
  }

  // Page events

  onLoad(query?: PageQuery) {
    this._request_params = paramsToJson(query) ?? {}
  }

  onShow() {
    const info = { viewname: this.viewname, title: this.title, pagetype: this.pagetype, version: this.appversion }
    UsageTracker.PageOpenTrack(info)
    UsageTracker.PageView(info)
  }

  onReady() {}
  onHide() {}
  onResize() {}

  onUnload() {
    this.endings.forEach(end => end())
    this.endings.clear()
    this.calls.clear()
  }

  /** Closes the overlay that was opened first and keeps the page; without one the page goes back. */
  onBackPress(): boolean {
    const open = [...this.host?.scope.overlays ?? []].filter(overlay => overlay.showPicker)
    open.sort((a, b) => a.showTime - b.showTime)[0]?.hidden()
    return open.length > 0
  }

  onBackClick() {
    this.navigate(() => goBackWith())
  }

  onPageResult(data: unknown, viewname: string) {
    if (viewname.endsWith('selector')) {
      const callback = this.selectorCallback
      this.selectorCallback = undefined
      callback?.(data)
    }
  }

  // Navigation and results

  private navigate(run: () => void) {
    navigateFrom(this.host?.entry, run)
  }

  openView(name: string, data: object = {}) {
    this.navigate(() => openPage({ name, data }))
  }

  replaceView(name: string, data: object = {}) {
    this.navigate(() => openInPlace({ name, data }))
  }

  /** The number still standing on the keyboard goes into its field, as if "完成" had been pressed. False where none was open. */
  takeTypedNumber(): boolean {
    const open = Boolean(this.control<Control>('keyboard')?.showPicker)
    this.host?.scope.emit('take-number')
    return open
  }

  /** Closes the page with a result; with a view name, down to and including the nearest page of that name. */
  finish(data?: unknown, name?: string) {
    if (data !== undefined) this.takeTypedNumber()
    finishFrom(this.host?.entry, this.host?.opener, { data, name })
  }

  /** What was stored may be out of sight where the page was opened. The message outlives the page. */
  finishWith(message: string, data?: unknown) {
    showToast(message)
    this.finish(data)
  }

  openSelector<T = Row>(kind: string, data: object = {}, callback?: (this: this, result: T) => void, target?: Row, mapping?: FieldMapping) {
    const current = recordOf(this, target)
    this.navigate(() => {
      openPage({ name: `${kind}selector`, data })
      this.selectorCallback = result => this.execCallbackAndMapping(callback, current(), mapping, result as T)
    })
  }

  /** The page is on display again. A selector left without a choice takes its callback along. */
  onReturn() {
    config.refreshPowers()
    this.selectorCallback = undefined
  }

  /** Fills the mapped fields of the target from the chosen row or rows, then runs the callback. */
  execCallbackAndMapping<T>(callback: ((this: this, result: T) => void) | undefined, target: Row | undefined, mapping: FieldMapping | undefined, result: T) {
    if (target && mapping) fillMapped(target, mapping, result)
    callback?.call(this, result)
  }

  // Controls by reference

  /** A frame around the page's view holds some of its controls. */
  lendControls(frame: () => Record<string, unknown>) {
    const host = this.host!
    const own = host.refs
    host.refs = () => ({ ...frame(), ...own() })
  }

  /** What the template marks `ref="name"`. */
  control<T>(name: string): T | undefined {
    return (this.host?.refs()[name] ?? undefined) as T | undefined
  }

  /** False where it isn't open. */
  protected hideControl(name: string): boolean {
    const control = this.control<Control>(name)
    if (!control?.showPicker) return false
    control.hidden()
    return true
  }

  openPickerDateRange(options: object, receiver: RangeReceiver<this>, beginKey?: string, endKey?: string, after?: (this: this, range: DateRange) => void) {
    this.controls.openDateRange(options, receiver, beginKey, endKey, after)
  }

  onDateRangeChange(range: DateRange) { this.controls.takeDateRange(range) }

  /** Takes a picked date into a field of the target, then runs `after` with it and the old one. */
  onPickerDateChange(date: string, target: Row, key: string, after?: (this: this, date: string, old: unknown) => void) {
    const old = target[key]
    target[key] = date
    after?.call(this, date, old)
  }

  /** Types a number into a field of the target, then runs `after` with the new value, the old one and the target. */
  openKeyboard<T extends object>(options: KeyboardOptions, target: T, key: string, after?: (this: this, value: number | null, old: unknown, target: T) => void) {
    this.controls.openKeyboard(options, target, key, after)
  }

  onKeyboardInputChange(value: number | null) { this.controls.takeNumber(value) }

  /** A touch of the page puts the keyboard away; one on the keyboard itself keeps it. */
  onPageClick() { this.control<Control>('keyboard')?.delayHidden() }

  openSearchBar(name: string) { this.control<Control>(name)?.show() }
  closeSearchBar(name: string) { this.hideControl(name) }

  // Messages and questions

  /** A message that keeps taps from the page while it shows. */
  showMessage(text: string | undefined) {
    showToast(text, { mask: true })
  }

  /** Tells an operator that their own action failed, once and never with an empty message. */
  showFailure(error: unknown, fallback?: string) {
    showFailure(error, fallback)
  }

  /** True where the operator agrees; false as well once the page is covered or closed. */
  async agrees(question: DialogOptions): Promise<boolean> {
    return await showModal(question, this.host?.entry) === 'confirm'
  }

  showConfirm(title: string, content: string): Promise<boolean> {
    return this.agrees({ title, content })
  }

  showPrompt(message: string): Promise<string | undefined> {
    return showPrompt(message, this.host?.entry)
  }

  /**
   * One action of a name at a time: while it runs, a second tap does nothing. The lock ends with the
   * action, however that ends; a failure nobody told of is told here. An action may hold it until the
   * page has closed. An action that starts itself anew from within counts as a second tap: what has to
   * be sent again after a refusal is sent by `sendOrAsk` of record pages.
   */
  async exclusive(name: string, run: (this: this) => Promise<unknown>, failure?: string) {
    if (this.operationStatus[name]) {
      if (import.meta.env.DEV) console.warn(`"${name}" is still running: this call does nothing. Called from within? Use sendOrAsk.`)
      return
    }
    this.operationStatus[name] = true
    hideToast()
    const endWaiting = showWaiting()
    this.endings.add(endWaiting)
    try {
      this.takeTypedNumber()
      await run.call(this)
    }
    catch (error) {
      this.showFailure(error, failure)
    }
    finally {
      if (this.endings.delete(endWaiting)) endWaiting()
      this.operationStatus[name] = false
    }
  }

  /**
   * Of the calls of one name only the latest counts, and none once the page has gone. Whatever
   * another one still brings is out of date, and rejects so that nobody is told.
   */
  async latest<T>(name: string, call: Promise<T>): Promise<T> {
    this.calls.set(name, call)
    await Promise.allSettled([call])
    if (this.calls.get(name) !== call) throw new Aborted()
    return call
  }

  // Small help

  /** Runs something later, unless the page has gone by then. */
  after(ms: number, run: (this: this) => void): () => void {
    const timer = setTimeout(() => {
      this.endings.delete(end)
      run.call(this)
    }, ms)
    const end = () => clearTimeout(timer)
    this.endings.add(end)
    return end
  }

  /** Waits. Where the page goes meanwhile it rejects, so that the action that waits ends, and its lock with it. */
  pause(ms: number): Promise<void> {
    return new Promise((resolve, reject) => {
      this.after(ms, resolve)
      this.endings.add(() => reject(new Aborted()))
    })
  }

  /** Empties the place of an item; the others keep theirs. */
  remove<T>(list: (T | null)[], item: T) {
    const at = list.indexOf(item)
    if (at >= 0) list[at] = null
  }
}
