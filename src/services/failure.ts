import { showToast } from '@/platform/feedback'
import { isApiResult } from './ApiResult'

/** Tells an operator that their own action failed, once and never with an empty message. */
export function showFailure(error: unknown, fallback = '网络错误') {
  if (!isApiResult(error)) throw error
  if (error.type === 'logoff' || error.shown) return
  showToast(error.msg || fallback, { mask: true })
}

/** A failed call was shown, or meant to stay quiet, where it failed. Whoever did not wait for it has no more to say. */
export function quietFailures() {
  window.addEventListener('unhandledrejection', (event) => {
    if (isApiResult(event.reason)) event.preventDefault()
  })
}
