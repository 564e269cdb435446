import { showToast } from '@/platform/feedback'
import { isApiResult } from './ApiResult'

/** Tells an operator that their own action failed, once and never with an empty message. */
export function showFailure(error: unknown, fallback = '网络错误') {
  if (!isApiResult(error)) throw error
  if (error.type === 'logoff' || error.shown) return
  showToast(error.msg || fallback, { mask: true })
}
