import type { BasePage } from '@/base/BasePage'
import { showToast } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'

interface Steps {
  /** Tells the rows of a page apart, so that several can be deleted side by side. */
  key: string | number
  question: string
  /** Gives something empty where the service answers that nothing was deleted. */
  remove(): Promise<unknown>
  reload(): unknown
  done?: string
}

/** Deletes a row of a list, once the operator agrees. */
export async function deleteRow(page: BasePage, { key, question, remove, reload, done = '删除成功！' }: Steps) {
  if (!await page.showConfirm(question, '')) return
  await page.exclusive(`delete ${key}`, async () => {
    try {
      if (!await remove()) return
    }
    catch (error) {
      // The row may be deleted all the same: the list shows whether it is.
      if (error instanceof NoAnswer) reload()
      throw error
    }
    showToast(done)
    reload()
  }, '删除失败')
}
