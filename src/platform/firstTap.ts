/** Calls `run` within the next tap: some browsers let a page play sounds only after it has done so in a tap. */
export function onFirstTap(run: () => void) {
  function onClick({ isTrusted }: MouseEvent) {
    if (!isTrusted) return
    window.removeEventListener('click', onClick, true)
    run()
  }
  window.addEventListener('click', onClick, true)
}
