/*
 * Moves a fake clock through one wait to check when the loading indicator appears and goes.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { feedback, showModal } from '@/platform/feedback'
import { callsOut, showWaiting } from './waiting'

test('the loading indicator shows when an action has waited for a moment, but not over a question', async () => {
  vi.useFakeTimers()
  const shown = async (ms: number) => {
    // The watcher runs in Vue's next flush, so its timer is set or cleared before the clock moves.
    await nextTick()
    vi.advanceTimersByTime(ms)
    return feedback.notice.kind
  }
  const end = showWaiting()
  void showModal({ title: '确定删除本单?' })
  expect(await shown(1000)).toBe('none')
  callsOut.value++
  expect(await shown(1000)).toBe('none')
  feedback.dialogs[0]!.answer('confirm')
  expect(await shown(400)).toBe('none')
  // 400 + 200 ms is past the 500 ms limit.
  expect(await shown(200)).toBe('loading')
  end()
  expect(await shown(1000)).toBe('none')
})
