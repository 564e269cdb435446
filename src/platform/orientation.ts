type Orientation = 'portrait-primary' | 'landscape-primary'

/** Locks the screen to an orientation, where the browser allows it. Styles know landscape by `data-turned`. */
export function lockOrientation(orientation: Orientation) {
  document.documentElement.toggleAttribute('data-turned', orientation === 'landscape-primary')
  const screenTurn = window.screen.orientation as ScreenOrientation & { lock?(to: Orientation): Promise<void> } | undefined
  // Browsers that refuse either throw or reject: within an async function both are a rejection.
  void (async () => screenTurn?.lock?.(orientation))().catch(() => {})
}
