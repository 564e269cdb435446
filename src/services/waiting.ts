import { ref, watch } from 'vue'
import { feedback, hideLoading, showLoading } from '@/platform/feedback'

const MOMENT = 500

/** How many answers the app waits for. */
export const callsOut = ref(0)

/**
 * Until the returned function is called, the operator sees that their action works whenever it has waited
 * for the service for longer than a moment, and reads or answers nothing meanwhile.
 */
export function showWaiting(): () => void {
  const stop = watch(
    () => callsOut.value > 0 && feedback.notice.kind === 'none' && feedback.dialogs.length === 0,
    (waits, _before, onCleanup) => {
      if (!waits) return
      const timer = setTimeout(() => showLoading('', { mask: false }), MOMENT)
      onCleanup(() => clearTimeout(timer))
    },
    { immediate: true },
  )
  return () => {
    stop()
    hideLoading()
  }
}
