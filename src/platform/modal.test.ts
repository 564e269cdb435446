/*
 * Opens a drawer and a dialog as two modal layers on a hand-built page, then checks which elements
 * carry aria-hidden while the dialog is open and after it closes.
 */
import { expect, test } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { useModal } from './modal'

test('a dialog on a page that was opened from a drawer hides that page from screen readers only as long as it is open', async () => {
  document.body.innerHTML = '<div class="app"><section><main></main><aside></aside></section><section><ul></ul><dialog></dialog></section></div>'
  const find = (name: string) => document.querySelector<HTMLElement>(name)!
  const hidden = () => [...document.querySelectorAll('[aria-hidden]')].map(({ localName }) => localName)
  const [drawer, dialog] = [ref(true), ref(false)]
  const scope = effectScope()
  scope.run(() => {
    useModal(() => drawer.value, () => find('aside'), () => {})
    useModal(() => dialog.value, () => find('dialog'), () => {})
  })
  // The climb from the drawer stops at an inert section, so the second section stays unmarked once
  // the drawer is topmost again.
  find('section').setAttribute('inert', '')
  dialog.value = true
  await nextTick()
  expect(hidden()).toEqual(['section', 'ul'])
  dialog.value = false
  await nextTick()
  // The drawer stays alone on its own page.
  expect(hidden()).toEqual(['main'])
  scope.stop()
})
