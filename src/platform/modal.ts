import { onScopeDispose, watch } from 'vue'

interface Layer { element: HTMLElement, cancel: () => void }

/** The open dialogs and panels that hold the keyboard, the topmost last. */
const layers: Layer[] = []

/** Marks what lies behind a dialog. Making it `inert` would restyle all of it, which takes long on a long bill. */
const COVERED = 'data-covered'
const RETURN_MS = 300
/** Elements that lie above a dialog or belong to it: they are never marked. */
const free = '.van-overlay, [class*=__mask], .x-keyboard, .x-toast'

function siblingsOf(element: Element) {
  return [...element.parentElement!.children].filter(other => other !== element)
}

function uncover(element: Element) {
  element.removeAttribute(COVERED)
  element.removeAttribute('aria-hidden')
}

/**
 * Marks everything but the topmost dialog: only that one takes keys and is read out by screen readers. If it lies on a
 * page below, the marks stay on that page.
 */
function coverRest() {
  document.querySelectorAll(`[${COVERED}]`).forEach(uncover)
  const top = layers.at(-1)
  for (let at: Element | null | undefined = top?.element; at?.parentElement && !at.matches('.app, body, [inert]'); at = at.parentElement) {
    for (const other of siblingsOf(at)) {
      if (other.hasAttribute('aria-hidden') || other.matches(free)) continue
      other.setAttribute(COVERED, '')
      other.setAttribute('aria-hidden', 'true')
    }
  }
}

function focusOn({ element }: Layer) {
  const dialog = element.querySelector<HTMLElement>('[role=dialog]') ?? element
  dialog.focus({ preventScroll: true })
}

function onFocus({ target }: FocusEvent) {
  const top = layers.at(-1)
  if (top && target instanceof Element && target.closest(`[${COVERED}]`)) focusOn(top)
}
document.addEventListener('focusin', onFocus)

function onKeydown(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return
  const top = [...layers].reverse().find(({ element }) => !element.closest(`[inert], [${COVERED}]`))
  if (!top) return
  event.preventDefault()
  top.cancel()
}
document.addEventListener('keydown', onKeydown)

/**
 * While `open` is true, the keyboard belongs to the element that `element` gives: the focus moves into it and stays
 * there, Escape runs `cancel`, and afterwards the focus returns to where it was.
 */
export function useModal(open: () => boolean, element: () => HTMLElement | null | undefined, cancel: () => void) {
  let before: Element | null = null
  let layer: Layer | undefined

  function release() {
    if (!layer) return
    const { element } = layer
    const opener = before
    layers.splice(layers.indexOf(layer), 1)
    layer = undefined
    coverRest()
    // The focus returns a little later: otherwise a scanner's second Enter would press the button that opened the dialog.
    setTimeout(() => {
      const { activeElement } = document
      const lost = !activeElement || activeElement === document.body || element.contains(activeElement)
      if (lost && opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }, RETURN_MS)
  }

  // Notes the focus before the dialog is drawn, which may take the focus by itself.
  watch(open, now => now && (before = document.activeElement), { flush: 'sync', immediate: true })
  watch(() => open() ? element() : undefined, (shown) => {
    release()
    if (!shown) return
    layer = { element: shown, cancel }
    layers.push(layer)
    coverRest()
    // Otherwise the next Enter, which scanners type too, would press the button behind the dialog again.
    if (!shown.contains(document.activeElement)) focusOn(layer)
  }, { flush: 'post', immediate: true })
  onScopeDispose(release)
}
