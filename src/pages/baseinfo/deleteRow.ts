import type { BasePage } from '@/base/BasePage'
import { showToast } from '@/platform/feedback'
import { NoAnswer } from '@/services/ApiResult'

interface Steps {
  /** Names the row on its page. While it is being deleted others can be, too. */
  key: string | number
  question: string
  /** Something empty where the answer says that nothing was deleted. */
  remove(): Promise<unknown>
  /** Has the list show what is left. */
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
      // Whether it went shows in the list.
      if (error instanceof NoAnswer) reload()
      throw error
    }
    showToast(done)
    reload()
  }, '删除失败')
}
