/**
 * The phone's back key is the browser's back button. One history entry stands for each page on the
 * stack, so that the button has something to go back to; the address itself never changes.
 *
 * Entries are only added while the operator is tapping: browsers skip the ones that a page adds by
 * itself. What a back press took away and the app still needs is therefore walked forward to again.
 */
interface Mark { run: number, depth: number }

const run = Date.now()
/** The entry that the browser stands on, the highest one that still exists, and the one we want. */
let actual = 0
let highest = 0
let wanted = 0
let walking = false

function reconcile() {
  if (walking || wanted === actual) return
  if (wanted <= highest) {
    walking = true
    history.go(wanted - actual)
    return
  }
  if (actual < highest) {
    walking = true
    history.go(highest - actual)
    return
  }
  while (actual < wanted) history.pushState({ run, depth: ++actual } satisfies Mark, '')
  highest = actual
}

/** Tells how many pages lie on the stack. */
export function setHistoryDepth(depth: number) {
  wanted = depth
  reconcile()
}

/** `onBack` answers whether the key was used; an unused one leaves the app at the next press. */
export function startHistory(onBack: () => boolean) {
  history.replaceState({ run, depth: 0 } satisfies Mark, '')
  window.addEventListener('popstate', (event: PopStateEvent) => {
    const mark = event.state as Mark | null
    actual = mark?.run === run ? mark.depth : 0
    if (walking) {
      walking = false
      reconcile()
      return
    }
    if (actual >= wanted) return reconcile()
    if (onBack()) return reconcile()
    // Nothing left to go back to. The next press belongs to the browser, unless the operator goes on working.
    window.addEventListener('pointerdown', reconcile, { once: true, capture: true })
  })
}
