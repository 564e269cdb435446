const BLOCK_MS = 300
/** For buttons that store, post or print. */
const LONG_BLOCK_MS = 600
/** How far from the first tap of a double tap the second one may land, in pixels. */
const SPREAD = 30

const tap = { x: 0, y: 0, time: -Infinity }

function onTap({ clientX, clientY }: MouseEvent) {
  Object.assign(tap, { x: clientX, y: clientY, time: performance.now() })
}
window.addEventListener('pointerup', onTap, true)
window.addEventListener('click', onTap, true)
// The back key counts as a tap outside of the screen.
window.addEventListener('popstate', () => Object.assign(tap, { x: -SPREAD, y: -SPREAD, time: performance.now() }), true)

const cover = document.createElement('div')
cover.className = 'resting'
// A tap on the cover must not take the focus from a field: the phone's keyboard would close.
cover.addEventListener('mousedown', event => event.preventDefault())
let timer: ReturnType<typeof setTimeout> | undefined

/** Buttons that may store, post or print. They or an element around them carry the mark. */
const weighty = '[data-weighty] button, button[data-weighty]'

function coverArea(area: string, ms: number, then?: () => void) {
  cover.style.cssText = `position:fixed;z-index:1;${area}`
  if (!cover.isConnected) document.body.append(cover)
  clearTimeout(timer)
  timer = setTimeout(() => {
    cover.remove()
    then?.()
  }, ms)
}

/**
 * Call this when something has appeared or vanished: the second tap of a double tap would hit what now lies under
 * the finger. The tapped spot takes no taps for a moment, and for longer over buttons that store, post or print.
 * Everything else takes taps at once. False when there was no tap just before.
 */
export function blockTappedSpot(): boolean {
  if (performance.now() - tap.time > 100) return false
  const { x, y } = tap
  const area = `left:${x - SPREAD}px;top:${y - SPREAD}px;width:${2 * SPREAD}px;height:${2 * SPREAD}px`
  coverArea(area, BLOCK_MS, () => {
    // What has appeared is drawn by now.
    const below = [y - SPREAD, y, y + SPREAD].map(at => document.elementFromPoint(x, at))
    if (below.some(element => element?.closest(weighty))) coverArea(area, LONG_BLOCK_MS - BLOCK_MS)
  })
  return true
}

/**
 * Call this when something has appeared over the page. If no tap has opened it, the operator may be about to tap
 * what was there before: then the whole screen takes no taps for a moment.
 */
export function blockTaps() {
  // What opens when a field gets the focus must not block that field: the finger is still on it.
  if (window.event instanceof FocusEvent) return
  if (!blockTappedSpot()) coverArea('inset:0', BLOCK_MS)
}
