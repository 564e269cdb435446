import { wrapped } from './text'

const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
// XML doesn't allow these characters: one of them would make the whole picture unreadable.
const forbidden = /[\0-\x08\x0B\x0C\x0E-\x1F\uFFFE\uFFFF]/g
export const escaped = (text: string) => text.replace(forbidden, '').replace(/[&<>"]/g, sign => escapes[sign]!)

interface TextStyle {
  size?: number
  bold?: boolean
  align?: 'start' | 'middle' | 'end'
  /** The width at which the text breaks into lines; without it, it stays on one. */
  width?: number
}

/** A page that is drawn from top to bottom: `y` is where the next item begins. */
export class Drawing {
  y = 0
  private readonly parts: string[] = []

  constructor(readonly width: number) {}

  /** Draws a text and returns its height. */
  text(x: number, y: number, text: string, { size = 12, bold = false, align = 'start', width }: TextStyle = {}) {
    const lines = width === undefined ? [text] : wrapped(text, size, width)
    lines.forEach((line, at) => {
      const baseline = y + size * (1.12 + at * 1.4)
      this.parts.push(`<text x="${x}" y="${baseline.toFixed(1)}" font-size="${size}" text-anchor="${align}"`
        + `${bold ? ' font-weight="700"' : ''}>${escaped(line)}</text>`)
    })
    return lines.length * size * 1.4
  }

  /** Draws a text at `y`, and moves `y` below it. */
  write(x: number, text: string, style: TextStyle = {}) {
    this.y += this.text(x, this.y, text, style)
  }

  line(x1: number, y1: number, x2: number, y2: number, dashed = false) {
    this.parts.push(`<path d="M${x1} ${y1.toFixed(1)}L${x2} ${y2.toFixed(1)}"${dashed ? ' stroke-dasharray="3 2"' : ''}/>`)
  }

  picture(address: string, x: number, y: number, size: number) {
    this.parts.push(`<image href="${escaped(address)}" x="${x}" y="${y}" width="${size}" height="${size}"/>`)
  }

  get content() {
    return this.parts.join('')
  }
}

export interface Page { width: number, height: number, content: string }

const fonts = `-apple-system,'PingFang SC','Noto Sans SC','Noto Sans CJK SC','Microsoft YaHei',sans-serif`

/** The pages below one another as one picture. */
export function pictureOf(pages: Page[], attributes = '') {
  const width = Math.max(...pages.map(page => page.width))
  let height = 0
  const drawn = pages.map((page) => {
    const top = height
    height += page.height
    return `<g transform="translate(0 ${top})">${page.content}</g>`
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}" ${attributes}`
    + ` font-family="${fonts}" fill="#000" stroke-width=".8"><style>path{stroke:#000}text{white-space:pre}</style>`
    + `<rect width="100%" height="100%" fill="#fff"/>${drawn.join('')}</svg>`
}
