/** Runs within the next tap: some browsers let a page do only later what an operator has begun. */
export function onFirstTap(run: () => void) {
  function onClick({ isTrusted }: MouseEvent) {
    if (!isTrusted) return
    window.removeEventListener('click', onClick, true)
    run()
  }
  window.addEventListener('click', onClick, true)
}
