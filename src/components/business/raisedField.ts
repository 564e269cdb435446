const GAP = 12

function scrollAreaOf(element: Element): HTMLElement | undefined {
  for (let area = element.parentElement; area; area = area.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(area).overflowY)) return area
  }
}

/** Scrolls a field into sight above a keyboard, whose upper edge is `edge`. */
export function useRaisedField() {
  /** Areas that were too short to scroll that far, and got padding at their end. */
  const extended = new Set<HTMLElement>()

  function raise(field: Element, edge: number) {
    const area = scrollAreaOf(field)
    const covered = () => field.getBoundingClientRect().bottom + GAP - edge
    if (!area || covered() <= 0) return
    area.scrollTop += covered()
    const missing = covered()
    if (missing <= 0) return
    extended.add(area)
    area.style.paddingBottom = `${parseFloat(getComputedStyle(area).paddingBottom) + missing}px`
    area.scrollTop += missing
  }

  function release() {
    for (const area of extended) area.style.paddingBottom = ''
    extended.clear()
  }
  return { raise, release }
}
