/**
 * The phone's back key is the browser's back button. One history entry stands for each page on the
 * stack, so that the button has something to go back to; the address itself never changes.
 *
 * Entries are only added while the operator is tapping: browsers skip the ones that a page adds by
 * itself. What a back press took away and the app still needs is therefore walked forward to again.
 */
interface Mark { depth: number }

/** The entry that the browser stands on, the highest one that still exists, and the one we want. */
let actual = 0
let highest = 0
let wanted = 0
/** Where we have sent the browser; it answers later. */
let destination: number | undefined

function depthOf(state: unknown): number {
  return (state as Mark | null)?.depth ?? 0
}

function walk(depth: number) {
  destination = depth
  history.go(depth - actual)
}

function reconcile() {
  if (destination !== undefined || wanted === actual) return
  if (wanted <= highest) return walk(wanted)
  if (actual < highest) return walk(highest)
  while (actual < wanted) history.pushState({ depth: ++actual } satisfies Mark, '')
  highest = actual
}

/** Tells how many pages lie on the stack. */
export function setHistoryDepth(depth: number) {
  wanted = depth
  reconcile()
}

/** `onBack` answers whether the key was used; an unused one leaves the app at the next press. */
export function startHistory(onBack: () => boolean) {
  // After a reload the entries of the pages that were open are still there, and are used again.
  actual = highest = depthOf(history.state)
  history.replaceState({ depth: actual } satisfies Mark, '')
  window.addEventListener('popstate', (event: PopStateEvent) => {
    actual = depthOf(event.state)
    const arrived = actual === destination
    destination = undefined
    // Anywhere else than we sent it, the browser was taken by a press of the operator's.
    if (arrived || actual >= wanted || onBack()) return reconcile()
    // Nothing left to go back to. The next press belongs to the browser, unless the operator goes on working.
    window.addEventListener('pointerdown', reconcile, { once: true, capture: true })
  })
}
