/*
 * Holds back the answer of `remove` to check that `deleteRow` runs deletions with different keys
 * together but drops a repeated key.
 */
import { expect, test, vi } from 'vitest'
import { BasePage } from '@/base/BasePage'
import { deleteRow } from './deleteRow'

test('several rows can be deleted side by side, but each only once', async () => {
  const page = new BasePage()
  vi.spyOn(page, 'showConfirm').mockResolvedValue(true)
  const removed: number[] = []
  let answer!: () => void
  const answered = new Promise<void>(resolve => answer = resolve)
  const steps = (key: number) => ({
    key, question: '', reload: () => {},
    remove: () => {
      removed.push(key)
      return answered
    },
  })
  // The second 1 comes while the first is still unanswered, so `removed` gets 1 only once.
  const deletions = [1, 1, 2].map(key => deleteRow(page, steps(key)))
  await vi.waitFor(() => expect(removed).toEqual([1, 2]))
  answer()
  await Promise.all(deletions)
})
