/*
 * Checks the number box from outside, by clicks on its parts and the events it sends. The page
 * owns the value: a click reports a wanted number, and the box gets it back as a property.
 */
import { mount } from '@vue/test-utils'
import { describe, expect, it } from 'vitest'
import XNumberBox from './XNumberBox.vue'

describe('XNumberBox', () => {
  it.each([
    // Value, other properties, then the numbers after "-" and after "+": undefined where the button does nothing.
    [2.3, {}, 1.3, 3.3],
    [8.2, {}, 7.2, 9.2],
    [0.2, { step: 0.1 }, 0.1, 0.3],
    ['3', {}, 2, 4],
    ['', { min: -5 }, -1, 1],
    [null, {}, undefined, 1],
    [4.5, { step: 0.5, max: 5 }, 4, 5],
    [2, { max: 2.5 }, 1, undefined],
    [12, { max: 10 }, undefined, undefined],
    [2, { disabled: true }, undefined, undefined],
  ])('steps from %o with %o down to %o and up to %o', async (value, props, less, more) => {
    // The page never takes over the new number here, so "+" steps from the same value as "-" did.
    const box = mount(XNumberBox, { props: { value, ...props } })
    await box.get('.x-numbox__minus').trigger('click')
    await box.get('.x-numbox__plus').trigger('click')
    // A button that does nothing sends no event, so its undefined is dropped from the expected
    // list. Plain addition would fail here: 0.2 + 0.1 gives 0.30000000000000004.
    expect(box.emitted('change') ?? []).toEqual([less, more].filter(n => n !== undefined).map(n => [n]))
  })

  it('shows a number that the page sets, and sends no `change` for it', async () => {
    const box = mount(XNumberBox, { props: { value: 2 } })
    await box.setProps({ value: 7 })
    await box.get('.x-numbox__value').trigger('click')
    expect(box.text()).toBe('7')
    // The tap reports the number set last, not the one the box was mounted with.
    expect(box.emitted()).toMatchObject({ clickInput: [[7]] })
    expect(box.emitted('change')).toBeUndefined()
  })
})
