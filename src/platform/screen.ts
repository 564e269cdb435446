let wanted = false
let lock: WakeLockSentinel | undefined

/** Keeps the screen from going dark by itself, where the browser lets a page do that. */
export function setKeepScreenOn(on: boolean) {
  if (on === wanted) return
  wanted = on
  void update()
}

async function update() {
  if (!wanted) return lock?.release()
  try {
    lock = await navigator.wakeLock?.request('screen')
    if (!wanted) await lock?.release()
  }
  catch {
    // The browser may refuse, for example on a low battery: the screen then goes dark as usual.
  }
}

// The browser ends the lock when the app is hidden.
document.addEventListener('visibilitychange', () => {
  if (!document.hidden && wanted) void update()
})
