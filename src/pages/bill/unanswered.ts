import { showModal } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'

/** Remembers that a new bill was sent and no answer came. That is no refusal: it may be stored. */
export class Unanswered {
  noted = false

  async note<T>(call: Promise<T>, isNew = true): Promise<T> {
    try {
      const reply = await call
      if (isNew) this.noted = false
      return reply
    }
    catch (error) {
      if (!(error instanceof NoAnswer)) throw error
      this.noted ||= isNew
      throw new NoAnswer('没有收到服务器的答复，单据可能已经保存')
    }
  }

  async mayRepeat(): Promise<boolean> {
    if (!this.noted) return true
    const content = '上次没有收到服务器的答复，单据可能已经保存。请先到历史单据中核对，再次提交可能会重复开单。'
    return await showModal({ content, confirmText: '再次提交' }) === 'confirm'
  }
}
