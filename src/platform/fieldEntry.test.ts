/*
 * Checks when `selectOnEntry` selects a field's text, using real DOM events.
 */
import { expect, test } from 'vitest'
import { selectOnEntry } from './fieldEntry'

test('a figure is selected when its field is entered, but not when the operator comes back from another app', () => {
  selectOnEntry()
  const field = document.body.appendChild(document.createElement('input'))
  Object.assign(field, { inputMode: 'decimal', value: '12' })
  const selected = () => field.value.slice(field.selectionStart!, field.selectionEnd!)
  field.focus()
  expect(selected()).toBe('12')

  field.setSelectionRange(2, 2)
  window.dispatchEvent(new Event('blur'))
  // The field never lost the focus, so `focus()` would fire nothing; this event stands for the
  // browser's own on return.
  field.dispatchEvent(new FocusEvent('focusin', { bubbles: true }))
  expect(selected()).toBe('')
})
