/** The width of a sign as a part of its height. No font is at hand to measure it, so this is a guess that no usual font exceeds. */
function signWidth(sign: string) {
  if (sign >= '\u2E80') return 1
  if (/[mwMW@%&—…]/.test(sign)) return 0.95
  if (/[A-Z×]/.test(sign)) return 0.7
  return /[ .,:;'|!il()/-]/.test(sign) ? 0.36 : 0.58
}

export function textWidth(text: string, size: number) {
  let width = 0
  for (const sign of text) width += signWidth(sign)
  return width * size
}

/** Breaks a text into lines; Latin text breaks between words if it can. */
export function wrapped(text: string, size: number, width: number) {
  const lines: string[] = []
  for (const paragraph of text.split('\n')) {
    let line = ''
    // Adding up the whole line for each sign would take hours for a text that never breaks.
    let used = 0
    for (const sign of paragraph) {
      if (line && (used + signWidth(sign)) * size > width) {
        const blank = sign < '\u2E80' && sign !== ' ' ? line.lastIndexOf(' ') : -1
        const rest = blank > line.length / 2 ? line.slice(blank + 1) : ''
        lines.push(line.slice(0, line.length - rest.length).trimEnd())
        line = rest
        used = textWidth(rest, 1)
      }
      if (line || sign !== ' ') {
        line += sign
        used += signWidth(sign)
      }
    }
    lines.push(line)
  }
  return lines
}
