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
    // What moves back when the overlay goes must not do so under a finger: it would lift from another field.
    for (const lifted of ['pointerup', 'pointercancel']) window.addEventListener(lifted, start, { capture: true, signal })
  }
  return { keep, delayHidden }
}
