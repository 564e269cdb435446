/** The element on which the mouse button was pressed. As with a finger, it gets all events until the release. */
let target: EventTarget | null = null

function onPointer(event: PointerEvent) {
  if (event.pointerType !== 'mouse') return
  const begins = event.type === 'pointerdown' && event.button === 0
  if (begins) target = event.target
  if (!target) return
  const { clientX, clientY } = event
  // A release outside of the window shows only with the next move.
  const held = event.buttons & 1
  const touches = held ? [{ identifier: 0, target, clientX, clientY }] : []
  // Not every desktop browser can make a TouchEvent.
  const touch = new Event(begins ? 'touchstart' : held ? 'touchmove' : 'touchend', { bubbles: true, cancelable: true })
  target.dispatchEvent(Object.assign(touch, { touches }))
  if (!held) target = null
}

/** Vant's wheels, pagers and swipe rows only react to fingers: this turns dragging with the mouse into touch events. */
export function touchByMouse() {
  for (const type of ['pointerdown', 'pointermove', 'pointerup', 'pointercancel'] as const) {
    window.addEventListener(type, onPointer, true)
  }
  // Dragging a picture out of the page would end the touch.
  window.addEventListener('dragstart', event => event.preventDefault())
}
