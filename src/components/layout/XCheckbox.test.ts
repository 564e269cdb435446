import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import XCheckbox from './XCheckbox.vue'

/** Taps the box, on a page that never changes `modelValue`. Gives all events in their order, and whether the box shows a check. */
function tapped(props: { modelValue?: boolean, readonly?: boolean, disabled?: boolean }) {
  const events: [string, boolean][] = []
  const log = (name: string) => (checked: boolean) => events.push([name, checked])
  const box = mount(XCheckbox, {
    props: { ...props, 'onUpdate:modelValue': log('update'), 'onChange': log('change'), 'onClick': log('click') },
  })
  return box.trigger('click').then(() => ({ events, drawn: box.attributes('aria-checked') }))
}

test.each([
  ['unchecked', {}, [['update', true], ['change', true], ['click', true]], 'false'],
  ['checked', { modelValue: true }, [['update', false], ['change', false], ['click', false]], 'true'],
  ['read-only', { modelValue: true, readonly: true }, [['click', true]], 'true'],
  ['disabled', { disabled: true }, [['click', false]], 'false'],
])('a tap on a box that is %s sends its events, but the check changes only with the page\'s value', async (_state, props, events, drawn) => {
  expect(await tapped(props)).toEqual({ events, drawn })
})
