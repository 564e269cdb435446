type Orientation = 'portrait-primary' | 'landscape-primary'

/** Turns the screen and keeps it so, where the browser lets a page do that. Styles see it as `data-turned`. */
export function lockOrientation(orientation: Orientation) {
  document.documentElement.toggleAttribute('data-turned', orientation === 'landscape-primary')
  const screenTurn = window.screen.orientation as ScreenOrientation & { lock?(to: Orientation): Promise<void> } | undefined
  // Some browsers refuse at once, some later.
  void (async () => screenTurn?.lock?.(orientation))().catch(() => {})
}
