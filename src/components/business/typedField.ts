/** The field that a keyboard writes to is marked: `data-typing` lights it up, and the row that holds it. */
export function useTypedField() {
  let field: Element | undefined | null

  function unmark() {
    field?.removeAttribute('data-typing')
  }

  function mark(tapped: Element) {
    unmark()
    field = tapped.closest('button')
    field?.setAttribute('data-typing', '')
  }
  return { mark, unmark }
}
