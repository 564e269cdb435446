/** Fields whose text is replaced more often than continued: figures, and what was searched before. */
const isReplaced = (field: HTMLInputElement) => field.inputMode === 'decimal' || field.type === 'search'

/**
 * Selects the figure or the search text in a field that the operator enters, so that typing or scanning replaces it.
 * Otherwise a 4 typed into a field that shows 0 would make it 40, and a scanned code would join the one before.
 */
export function selectOnEntry() {
  /** The field that the current tap has entered. */
  let entered: HTMLInputElement | undefined
  /** The field in which the operator was typing when another app came to the front. */
  let interrupted: Element | null = null

  window.addEventListener('blur', () => interrupted = document.activeElement)
  document.addEventListener('pointerdown', () => entered = undefined, true)
  document.addEventListener('focusin', ({ target }) => {
    const resumed = target === interrupted
    interrupted = null
    if (resumed || !(target instanceof HTMLInputElement) || !isReplaced(target)) return
    target.select()
    entered = target
  })
  document.addEventListener('click', ({ target }) => {
    if (!entered || target !== entered) return
    // Safari sets the caret only after the click, which ends the selection. What was typed by then is not selected.
    const { value } = entered
    setTimeout(() => entered?.value === value && entered.select())
  })
}
