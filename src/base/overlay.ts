import { getCurrentScope, inject, type InjectionKey, onScopeDispose, ref } from 'vue'
import { blockTappedSpot, blockTaps } from '@/platform/doubleTaps'

/** Something that covers a page and closes on the back key. */
export interface Overlay {
  readonly showPicker: boolean
  /** When it was last opened, in milliseconds. */
  readonly showTime: number
  hidden(): void
}

interface KeyboardNotice {
  show: boolean
  /** The panel's height in pixels, once it could be measured. */
  height?: number
}

interface PageNotices {
  'x-keyboard': KeyboardNotice
  /** The page is about to use its values: the keyboard puts the number being typed into its field. */
  'take-number': undefined
}

/** The overlays of one page, and the notices between the page and its controls. */
export class PageScope {
  readonly overlays = new Set<Overlay>()
  private listeners = new Map<keyof PageNotices, Set<(notice: never) => void>>()

  emit<K extends keyof PageNotices>(name: K, notice?: PageNotices[K]) {
    this.listeners.get(name)?.forEach(listener => listener(notice as never))
  }

  /** Listens until the calling component is removed. */
  on<K extends keyof PageNotices>(name: K, listener: (notice: PageNotices[K]) => void) {
    const all = this.listeners.get(name) ?? new Set()
    this.listeners.set(name, all.add(listener))
    if (getCurrentScope()) onScopeDispose(() => all.delete(listener))
  }
}

export const pageScopeKey: InjectionKey<PageScope> = Symbol('page scope')

/** The scope of the page on which the calling control stands. */
export function usePageChannel(): PageScope {
  return inject(pageScopeKey, () => new PageScope(), true)
}

/**
 * Makes a control an overlay of its page. `onShow` and `onHide` run with each change; opening an
 * open overlay changes nothing.
 */
export function useOverlay({ onShow, onHide }: { onShow?: () => void, onHide?: () => void } = {}) {
  const showPicker = ref(false)
  const showTime = ref(0)

  function show() {
    if (showPicker.value) return
    showTime.value = Date.now()
    showPicker.value = true
    blockTaps()
    onShow?.()
  }
  function hidden() {
    if (!showPicker.value) return
    showPicker.value = false
    blockTappedSpot()
    onHide?.()
  }

  const { overlays } = usePageChannel()
  const overlay: Overlay = {
    get showPicker() { return showPicker.value },
    get showTime() { return showTime.value },
    hidden,
  }
  overlays.add(overlay)
  onScopeDispose(() => overlays.delete(overlay))

  return { showPicker, showTime, show, hidden }
}
