/** A tap would put the caret into the figure that stands there, and what is typed would join it: 4 and 0 make 40. */
export function selectFiguresOnEntry() {
  /** Entered by the tap that is under way. */
  let entered: HTMLInputElement | undefined

  document.addEventListener('pointerdown', () => entered = undefined, true)
  document.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLInputElement) || target.inputMode !== 'decimal') return
    target.select()
    entered = target
  })
  document.addEventListener('click', ({ target }) => {
    if (!entered || target !== entered) return
    // Safari puts the caret only when the click is through. What was typed by then stays.
    const { value } = entered
    setTimeout(() => entered?.value === value && entered.select())
  })
}
