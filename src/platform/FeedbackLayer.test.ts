/*
 * Checks how long notices last and block taps, on a fake clock. `showToast` and `showLoading` only
 * set the shared `feedback.notice` and start no timer, so each test mounts the layer before it
 * shows anything.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { feedback, showLoading, showModal, showToast } from './feedback'
import FeedbackLayer from './FeedbackLayer.vue'

it('a message blocks taps on the page for a moment only, and is gone when a question opens', async () => {
  vi.useFakeTimers()
  const layer = mount(FeedbackLayer)
  showToast('保存成功', { mask: true })
  await flushPromises()
  expect(layer.find('.x-toast__mask').exists()).toBe(true)
  await vi.advanceTimersByTimeAsync(400)
  expect(layer.find('.x-toast__mask').exists()).toBe(false)
  expect(layer.get('.x-toast').isVisible()).toBe(true)

  void showModal({ content: '库存不足，是否继续？' })
  expect(feedback.notice.kind).toBe('none')
  // The second question has to wait behind the first, yet asking it ends the loading indicator as
  // well.
  showLoading()
  void showModal({ content: '是否打印？' })
  expect(feedback.notice.kind).toBe('none')
})

it('a loading indicator doesn\'t lock the operator in for as long as a dead line takes', async () => {
  vi.useFakeTimers()
  mount(FeedbackLayer)
  showLoading('正在打印...')
  await vi.advanceTimersByTimeAsync(19_000)
  expect(feedback.notice).toMatchObject({ kind: 'loading', mask: true })
  // Makes 21 seconds in all: the indicator still shows, but no longer blocks the page.
  await vi.advanceTimersByTimeAsync(2000)
  expect(feedback.notice).toMatchObject({ kind: 'loading', mask: false })
})

it('a long message stays for as long as it takes to read, yet not for minutes', async () => {
  vi.useFakeTimers()
  mount(FeedbackLayer)
  const shown = async (text: string) => {
    showToast(text)
    await vi.advanceTimersByTimeAsync(3000)
    return feedback.notice.text
  }
  showToast('x'.repeat(1000))
  await vi.advanceTimersByTimeAsync(21_000)
  expect(feedback.notice.text).toBe('')
  const refusal = '该客户还有未结清的单据，不能删除，请先收款或冲销'
  // The calls run in order, each with its own three seconds: the refusal of 24 characters is still
  // up, the message of four is gone.
  expect([await shown(refusal), await shown('保存成功')]).toEqual([refusal, ''])
})
