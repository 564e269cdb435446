/**
 * The phone's back key is the browser's back button. One history entry stands for each page on the
 * stack, so that the button has something to go back to; the address itself never changes.
 *
 * Entries are only added while the operator is tapping: browsers skip the ones that a page adds by
 * itself. When a back press leaves an entry that the app still needs, the app therefore doesn't add a
 * new one, but goes forward to the old one.
 */
interface Mark { depth: number }

/** The depth of the entry on which the browser stands. */
let actual = 0
/** The depth of the highest entry that still exists. */
let highest = 0
/** The depth that the page stack has. */
let wanted = 0
/** The depth to which the app has sent the browser, until a "popstate" event tells where it is. */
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

/** `onBack` tells whether the app had a use for the back key. If it had none, the next press leaves the app. */
export function startHistory(onBack: () => boolean) {
  // After a reload, the entries of the pages that were open still exist and are used again.
  actual = highest = depthOf(history.state)
  history.replaceState({ depth: actual } satisfies Mark, '')
  window.addEventListener('popstate', (event: PopStateEvent) => {
    actual = depthOf(event.state)
    const arrived = actual === destination
    destination = undefined
    // A browser that arrives anywhere else than it was sent to was moved by the operator.
    if (arrived || actual >= wanted || onBack()) return reconcile()
    // The app had nothing to go back to. The next press leaves it, unless the operator taps something before.
    window.addEventListener('pointerdown', reconcile, { once: true, capture: true })
  })
}
