/**
 * Selects the figure in a field that the operator enters, so that typing replaces it. Otherwise a 4 typed into a
 * field that shows 0 would make it 40.
 */
export function selectFiguresOnEntry() {
  /** The field that the current tap has entered. */
  let entered: HTMLInputElement | undefined

  document.addEventListener('pointerdown', () => entered = undefined, true)
  document.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLInputElement) || target.inputMode !== 'decimal') return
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
