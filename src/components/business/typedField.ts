const rows = '.x-form__row, .goods__item, .cost-row, .goods-item__action, .goods-deal-row, .popup__goods__attr-row'

/**
 * The field that a keyboard writes to is marked: `data-typing` lights it up, `data-typing-row` the row
 * around it. A style that looked into the rows instead would make each change of a long bill dear.
 */
export function useTypedField() {
  let field: Element | undefined | null

  function mark(tapped?: Element) {
    field?.removeAttribute('data-typing')
    field?.closest(rows)?.removeAttribute('data-typing-row')
    field = tapped?.closest('button')
    field?.setAttribute('data-typing', '')
    field?.closest(rows)?.setAttribute('data-typing-row', '')
  }
  return { mark, unmark: () => mark() }
}
