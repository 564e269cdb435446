import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { feedback, showModal, showToast } from './feedback'
import FeedbackLayer from './FeedbackLayer.vue'

it('a message keeps taps from the page for a moment only, and makes way for a question', async () => {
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
})
