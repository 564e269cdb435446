/** Lights a key up at once, and long enough to be seen even after a very short touch. */
export function highlight({ currentTarget }: Event) {
  (currentTarget as HTMLElement).animate([{ offset: 0, background: '#c9c9c9' }], 250)
}

/**
 * Runs as soon as a finger touches the key, so that no key is lost when two thumbs type. A click counts only
 * where no finger or mouse made it (`detail` is 0): a hardware keyboard or a screen reader did.
 */
export function press(run: () => void) {
  return {
    pointerdown: (event: PointerEvent) => {
      if (event.button) return
      highlight(event)
      run()
    },
    click: (event: MouseEvent) => {
      if (!event.detail) run()
    },
  }
}
