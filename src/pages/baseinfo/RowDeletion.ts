import type { BasePage } from '@/base/BasePage'
import { showToast } from '@/platform/feedback'
import type { ApiReply } from '@/services/ApiResult'

interface Steps<T> {
  remove(row: T): Promise<ApiReply>
  /** Has the list show what is left. */
  reload(): void
  /** Said afterwards. Where there is such a text, an empty answer has deleted nothing. */
  done?: string
}

/** Deletes a row of a list, once the operator has confirmed it. */
export class RowDeletion<T extends object> {
  /** The question is open. */
  asking = false
  private row?: T

  constructor(private page: BasePage, private steps: Steps<T>) {}

  ask(row: T) {
    this.row = row
    this.asking = true
  }

  confirm() {
    const { row, steps } = this
    return this.page.exclusive('delete', async () => {
      const { data } = await steps.remove(row!)
      if (steps.done && !data) return
      this.asking = false
      showToast(steps.done)
      steps.reload()
    }, '删除失败')
  }
}
