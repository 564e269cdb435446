import { onScopeDispose, type Ref } from 'vue'

const DELAY = 300

/** Hides an overlay a moment after a touch elsewhere, unless `keep` is called by then. */
export function useLateHide({ showPicker, hidden }: { showPicker: Ref<boolean>, hidden: () => void }) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const keep = () => clearTimeout(timer)
  onScopeDispose(keep)

  function delayHidden() {
    keep()
    if (showPicker.value) timer = setTimeout(hidden, DELAY)
  }
  return { keep, delayHidden }
}
