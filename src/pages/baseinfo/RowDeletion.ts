import type { ListPageBase } from '@/base/ListPageBase'
import { showToast } from '@/platform/feedback'
import type { ApiReply } from '@/services/ApiResult'

/** Deletes a row of a list, once the operator has confirmed it. */
export class RowDeletion<T extends object> {
  /** The question is open. */
  asking = false
  private row?: T

  /** Where it says `done` afterwards, an empty answer has deleted nothing. */
  constructor(private page: ListPageBase<T>, private remove: (row: T) => Promise<ApiReply>, private done?: string) {}

  ask(row: T) {
    this.row = row
    this.asking = true
  }

  confirm() {
    const { page, row, remove, done } = this
    return page.exclusive('delete', async () => {
      const { data } = await remove(row!)
      if (done && !data) return
      this.asking = false
      showToast(done)
      page.reload()
    })
  }
}
