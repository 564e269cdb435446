import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import App from './App.vue'
import { hideLoading, showLoading } from './platform/feedback'

it('gives the page its taps back after an indicator that came and went during the start', async () => {
  vi.useFakeTimers()
  mount(App)
  showLoading()
  await flushPromises()
  // The layer that draws it is fetched first.
  await vi.dynamicImportSettled()
  await flushPromises()
  expect(document.body.className).not.toBe('')
  hideLoading()
  await flushPromises()
  expect(document.body.className).toBe('')
})
