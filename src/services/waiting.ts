import { ref, watch } from 'vue'
import { feedback, hideLoading, showLoading } from '@/platform/feedback'

const MOMENT = 500

/** How many calls wait for an answer. */
export const callsOut = ref(0)

/**
 * Shows the loading indicator when an action has waited for the service for more than a moment, unless a message or
 * a question is on display. Call the returned function when the action has ended.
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
