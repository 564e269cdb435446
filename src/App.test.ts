import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import App from './App.vue'
import { hideLoading, showLoading } from './platform/feedback'
// The app loads this layer only when it needs it. Imported here, it is there at once.
import './platform/FeedbackLayer.vue'

it('gives the page its taps back after an indicator that came and went during the start', async () => {
  vi.useFakeTimers()
  const app = mount(App)
  showLoading()
  await flushPromises()
  await vi.dynamicImportSettled()
  await flushPromises()
  expect(app.find('.x-toast__mask').exists()).toBe(true)
  hideLoading()
  await flushPromises()
  expect(app.find('.x-toast__mask').exists()).toBe(false)
})
