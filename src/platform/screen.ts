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
    // Refused, on a low battery for one: the screen goes dark as usual.
  }
}

// An app that leaves the screen loses its hold.
document.addEventListener('visibilitychange', () => {
  if (!document.hidden && wanted) void update()
})
