/*
 * Mounts the drawer with its open state held outside and checks that a tap on the mask emits
 * `close`, while a change of the prop does not. The fake clock moves only when told to, which
 * separates the early tap from the late one.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import XFilter from './XFilter.vue'

test('`close` comes when the operator taps beside the panel, not when the page closes the drawer', async () => {
  vi.useFakeTimers()
  // The handler writes the drawer's own change back into the prop, as `v-model` would.
  const drawer = mount(XFilter, {
    props: { 'modelValue': false, 'onUpdate:modelValue': (modelValue: boolean) => drawer.setProps({ modelValue }) },
    slots: { default: '<p>sections</p>' },
  })
  expect(drawer.text()).not.toContain('sections')

  await drawer.setProps({ modelValue: true })
  expect(drawer.text()).toContain('sections')
  await drawer.setProps({ modelValue: false })
  expect(drawer.emitted()).not.toHaveProperty('close')

  await drawer.setProps({ modelValue: true })
  const mask = drawer.get('.x-filter')
  // The second tap of a double tap on the filter button.
  await mask.trigger('click')
  expect(drawer.vm.showPicker).toBe(true)
  vi.advanceTimersByTime(500)
  await mask.trigger('click')
  expect(drawer.vm.showPicker).toBe(false)
  expect(drawer.emitted('close')).toHaveLength(1)
  vi.useRealTimers()
})
