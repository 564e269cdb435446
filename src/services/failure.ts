import { showToast } from '@/platform/feedback'
import { isApiResult } from './ApiResult'

/** Tells an operator that their own action failed, once and never with an empty message. */
export function showFailure(error: unknown, fallback = '网络错误') {
  if (!isApiResult(error)) throw error
  if (error.type === 'logoff' || error.shown) return
  showToast(error.msg || fallback, { mask: true })
}

/** Keeps failed calls that nobody awaits out of the browser's error log: the operator has been told, or need not know. */
export function quietFailures() {
  window.addEventListener('unhandledrejection', (event) => {
    if (isApiResult(event.reason)) event.preventDefault()
  })
}
