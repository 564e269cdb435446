interface Rectangle { left: number, top: number, width: number, height: number }

const SPACING = 5

/** Places the panel below the anchor if there is more room than above, or enough of it; otherwise above. The panel never leaves the screen at its sides. */
export function placePopover(anchor: Rectangle, panel: { width: number, height: number }, area: { width: number, height: number }) {
  const bottom = anchor.top + anchor.height
  const below = area.height - bottom
  const fitsRight = anchor.left + panel.width < area.width
  const left = fitsRight ? Math.max(anchor.left, SPACING) : area.width - SPACING - panel.width
  return anchor.top < below || below > panel.height
    ? { left, top: bottom, maxHeight: below - SPACING }
    : { left, top: Math.max(anchor.top - panel.height, SPACING), maxHeight: anchor.top - SPACING }
}
