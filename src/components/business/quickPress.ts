/** Lights a key up at once and for long enough to be seen, however short the touch. */
export function light({ currentTarget }: Event) {
  (currentTarget as HTMLElement).animate([{ offset: 0, background: '#c9c9c9' }], 250)
}

/** Acts on the first contact, so that two thumbs lose no key. Only a click without one counts by itself. */
export function press(run: () => void) {
  return {
    pointerdown: (event: PointerEvent) => {
      if (event.button) return
      light(event)
      run()
    },
    click: (event: MouseEvent) => {
      if (!event.detail) run()
    },
  }
}
