import { markRaw, reactive } from 'vue'
import { config } from '@/core/config'
import { finishFrom, goBackWith, navigateFrom, openInPlace, openPage, viewNameOf } from '@/core/navigation'
import { paramsToJson } from '@/core/PageParamStore'
import { UsageTracker } from '@/core/UsageTracker'
import { type DialogOptions, hideToast, showModal, showPrompt, showToast } from '@/platform/feedback'
import { type PageEntry, type PageEvents, type PageQuery, topPage } from '@/platform/pages'
import { Aborted } from '@/services/ApiResult'
import { showFailure } from '@/services/failure'
import { showWaiting } from '@/services/waiting'
import type { PageScope } from './overlay'
import { type Control, type DateRange, type KeyboardOptions, PageControls, type RangeReceiver, fillMapped, followRecord } from './PageControls'

// Rows and records come from the server: only the code that uses them knows their fields.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Row = Record<string, any>

/** Fields of the target record, each with the name of the chosen row's field that fills it. */
export type FieldMapping = Record<string, string>

/** What `usePage` gives a page: its place on the screen, its overlays and its controls. */
interface PageHost {
  entry: PageEntry
  /** The page below, from which this one was opened. */
  opener?: PageEntry
  scope: PageScope
  refs(): Record<string, unknown>
}

export class BasePage implements PageEvents {
  /** A version for the usage tracking; it is not the version of the app. */
  appversion = '1.0.0'
  /** The name by which other pages open this one; taken from its route. */
  viewname = ''
  title = ''
  pagetype = ''

  /** The parameters from the opener: the same object, not a copy. */
  _request_params: Row = {}

  /** True for each name under which `exclusive` is running an action. */
  operationStatus: Record<string, boolean> = {}

  protected host?: PageHost
  private controls!: PageControls<this>
  private selectorCallback?: (result: unknown) => void
  private calls = markRaw(new Map<string, Promise<unknown>>())
  /** Functions that end what must not outlive the page: timers, pauses, the loading indicator. */
  private endings = markRaw(new Set<() => void>())

  constructor() {
    // Subclasses define their fields on the reactive object returned here, and `this` is that object in every method.
    const page = reactive(this) as this
    page.controls = markRaw(new PageControls(page))
    return page
  }

  /** Called once by `usePage`. */
  attach(host: PageHost) {
    this.host = markRaw(host)
    this.viewname ||= viewNameOf(host.entry.route)
  }

  /** False once the page is covered by another one or closed. */
  get onDisplay(): boolean {
    return !this.host || this.host.entry === topPage()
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

  /** Shows the page anew, so that it asks for the figures of today. Open dialogs and all input stay. */
  onNewDay() {
    this.onHide()
    this.onShow()
  }

  onResize() {}

  onUnload() {
    this.endings.forEach(end => end())
    this.endings.clear()
    this.calls.clear()
  }

  /** The back key closes the overlay that was opened first. False if none is open: then the page closes. */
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

  /** Puts the number that is still on the keyboard into its field, as "完成" does. False if the keyboard wasn't open. */
  takeTypedNumber(): boolean {
    const open = Boolean(this.control<Control>('keyboard')?.showPicker)
    this.host?.scope.emit('take-number')
    return open
  }

  /** Closes the page with a result. With a view name it closes all pages down to and including the nearest one of that name. */
  finish(data?: unknown, name?: string) {
    if (data !== undefined) this.takeTypedNumber()
    finishFrom(this.host?.entry, this.host?.opener, { data, name })
  }

  /** Closes the page with a message, which stays for a moment: the opener may not show what was stored. */
  finishWith(message: string, data?: unknown) {
    showToast(message)
    this.finish(data)
  }

  openSelector<T = Row>(kind: string, data: object = {}, callback?: (this: this, result: T) => void, target?: Row, mapping?: FieldMapping) {
    const current = followRecord(this, target)
    this.navigate(() => {
      openPage({ name: `${kind}selector`, data })
      this.selectorCallback = result => this.execCallbackAndMapping(callback, current(), mapping, result as T)
    })
  }

  /** Runs when the page is on display again. The callback for a selector that was left without a choice is dropped. */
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

  /** Makes `control` also find the controls of a component that frames the page's view. */
  lendControls(frame: () => Record<string, unknown>) {
    const host = this.host!
    const own = host.refs
    host.refs = () => ({ ...frame(), ...own() })
  }

  /** The control that the template marks `ref="name"`. */
  control<T>(name: string): T | undefined {
    return (this.host?.refs()[name] ?? undefined) as T | undefined
  }

  /** False if the control wasn't open. */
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

  /** Writes a picked date into a field of the target, then runs `after` with the new and the old date. */
  onPickerDateChange(date: string, target: Row, key: string, after?: (this: this, date: string, old: unknown) => void) {
    const old = target[key]
    target[key] = date
    after?.call(this, date, old)
  }

  /** Lets the operator type a number into a field of the target, then runs `after` with the new value, the old one and the target. */
  openKeyboard<T extends object>(options: KeyboardOptions, target: T, key: string, after?: (this: this, value: number | null, old: unknown, target: T) => void) {
    this.controls.openKeyboard(options, target, key, after)
  }

  onKeyboardInputChange(value: number | null) { this.controls.takeNumber(value) }

  /** Closes the keyboard when the page is touched anywhere else. */
  onPageClick() { this.control<Control>('keyboard')?.delayHidden() }

  openSearchBar(name: string) { this.control<Control>(name)?.show() }
  closeSearchBar(name: string) { this.hideControl(name) }

  // Messages and questions

  /** Shows a message that blocks taps on the page for a moment. */
  showMessage(text: string | undefined) {
    showToast(text, { mask: true })
  }

  /** Tells the operator why their action failed, unless they know already. The message is never empty. */
  showFailure(error: unknown, fallback?: string) {
    showFailure(error, fallback)
  }

  /** True if the operator agrees. If the page is covered or closed meanwhile, the answer is false. */
  async agrees(question: DialogOptions): Promise<boolean> {
    return await showModal(question, this.host?.entry) === 'confirm'
  }

  showConfirm(title: string, content: string): Promise<boolean> {
    return this.agrees({ title, content })
  }

  /** Shows a message that stays until the operator has tapped it away. */
  async tell(title: string, content: string) {
    await this.agrees({ title, content, confirmText: '知道了', showCancel: false })
  }

  showPrompt(message: string): Promise<string | undefined> {
    return showPrompt(message, this.host?.entry)
  }

  /**
   * Runs an action unless one of the same name is still running, so that a second tap does nothing.
   * If it fails, the operator is told here, unless they know already. An action may also wait until its
   * page has closed, so that no tap starts it again before. An action that calls itself counts as a
   * second tap: use `sendOrAsk` of record pages to send something again after a refusal.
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
   * Waits for a call, and rejects silently if its answer is out of date by then: another call of the
   * same name was started, or the page has closed.
   */
  async latest<T>(name: string, call: Promise<T>): Promise<T> {
    this.calls.set(name, call)
    await Promise.allSettled([call])
    if (this.calls.get(name) !== call) throw new Aborted()
    return call
  }

  // Timers and lists

  /** Runs something later, unless the page has closed by then. The returned function cancels it. */
  after(ms: number, run: (this: this) => void): () => void {
    const timer = setTimeout(() => {
      this.endings.delete(end)
      run.call(this)
    }, ms)
    const end = () => clearTimeout(timer)
    this.endings.add(end)
    return end
  }

  /** Waits. If the page closes meanwhile it rejects, so that the waiting action ends. */
  pause(ms: number): Promise<void> {
    return new Promise((resolve, reject) => {
      const end = () => reject(new Aborted())
      this.endings.add(end)
      this.after(ms, () => {
        this.endings.delete(end)
        resolve()
      })
    })
  }

  /** Replaces the item with null, so that the other items keep their indexes. */
  remove<T>(list: (T | null)[], item: T) {
    const at = list.indexOf(item)
    if (at >= 0) list[at] = null
  }
}
