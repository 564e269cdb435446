const rows = '.x-form__row, [data-typing-row]'

/**
 * `data-typing` marks the field that a keyboard writes to, and the row around it. A style that looked
 * into the rows instead would make each change of a long bill dear.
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
