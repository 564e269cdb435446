const rows = '.x-form__row, [data-typing-row]'

/**
 * Sets `data-typing` on the field that the numeric keyboard writes to, and on the row around it. The row has
 * a mark of its own because a style with `:has()` would slow down each change of a long bill.
 */
export function useTypedField() {
  let field: Element | undefined | null

  function mark(tapped?: Element) {
    field?.removeAttribute('data-typing')
    field?.closest(rows)?.removeAttribute('data-typing')
    field = tapped?.closest('button')
    field?.setAttribute('data-typing', '')
    field?.closest(rows)?.setAttribute('data-typing', '')
  }
  return { mark, unmark: () => mark() }
}
