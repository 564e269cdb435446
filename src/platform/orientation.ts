type Orientation = 'portrait-primary' | 'landscape-primary'

/** Turns the screen and keeps it so, where the browser lets a page do that. */
export function lockOrientation(orientation: Orientation) {
  const screenTurn = window.screen.orientation as ScreenOrientation & { lock?(to: Orientation): Promise<void> } | undefined
  // Some browsers refuse at once, some later.
  void (async () => screenTurn?.lock?.(orientation))().catch(() => {})
}
