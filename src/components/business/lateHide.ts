import { onScopeDispose, type Ref } from 'vue'

const DELAY = 300

/** Hides an overlay a moment after a touch elsewhere, unless `keep` is called by then. */
export function useLateHide({ showPicker, hidden }: { showPicker: Ref<boolean>, hidden: () => void }) {
  let pending: AbortController | undefined
  const keep = () => pending?.abort()
  onScopeDispose(keep)

  function delayHidden() {
    keep()
    if (!showPicker.value) return
    const { signal } = pending = new AbortController()
    const start = () => {
      const timer = setTimeout(hidden, DELAY)
      signal.addEventListener('abort', () => clearTimeout(timer))
    }
    if (window.event?.type !== 'pointerdown') return start()
    // The page may move when the overlay goes. While the finger is still down, it would then lift from another field than it touched.
    for (const lifted of ['pointerup', 'pointercancel']) window.addEventListener(lifted, start, { capture: true, signal })
  }
  return { keep, delayHidden }
}
