const REST_MS = 300
const LONG_REST_MS = 600
/** How far from the first tap of a double tap the second one lands, in pixels. */
const SPREAD = 30

const tap = { x: 0, y: 0, time: -Infinity }

function onTap({ clientX, clientY }: MouseEvent) {
  Object.assign(tap, { x: clientX, y: clientY, time: performance.now() })
}
window.addEventListener('pointerup', onTap, true)
window.addEventListener('click', onTap, true)
// The back key touches no spot.
window.addEventListener('popstate', () => Object.assign(tap, { x: -SPREAD, y: -SPREAD, time: performance.now() }), true)

const cover = document.createElement('div')
cover.className = 'resting'
// A field keeps its focus, and with it the phone's keyboard.
cover.addEventListener('mousedown', event => event.preventDefault())
let timer: ReturnType<typeof setTimeout> | undefined

/** What may store, post or print; controls mark themselves, or what is around their buttons. */
const weighty = '[data-weighty] button, button[data-weighty]'

function put(area: string, ms: number, then?: () => void) {
  cover.style.cssText = `position:fixed;z-index:1;${area}`
  if (!cover.isConnected) document.body.append(cover)
  clearTimeout(timer)
  timer = setTimeout(() => {
    cover.remove()
    then?.()
  }, ms)
}

/**
 * Something has come or gone. The second tap of a double tap would hit what now lies under the
 * finger: that spot rests for a moment, and longer over what has weight. Everything else takes taps
 * at once. Without a tap nothing rests, and the answer is no.
 */
export function restSpot(): boolean {
  if (performance.now() - tap.time > 100) return false
  const { x, y } = tap
  const area = `left:${x - SPREAD}px;top:${y - SPREAD}px;width:${2 * SPREAD}px;height:${2 * SPREAD}px`
  put(area, REST_MS, () => {
    // What has come is there by now.
    const below = [y - SPREAD, y, y + SPREAD].map(at => document.elementFromPoint(x, at))
    if (below.some(element => element?.closest(weighty))) put(area, LONG_REST_MS - REST_MS)
  })
  return true
}

/** Something has appeared. When it did so by itself, a tap meant for what was there may come anywhere: all rests. */
export function rest() {
  // What opens with a field's focus leaves that field free: the finger is still on it.
  if (window.event instanceof FocusEvent) return
  if (!restSpot()) put('inset:0', REST_MS)
}
