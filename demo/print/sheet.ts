/*
 * Lays a print document out as a table on sheets of a fixed size and returns them as finished
 * pages. fit() settles the text size and the column widths once, before anything is drawn, so the
 * columns stand in the same place on every sheet. After that, row() and labels() draw downwards on
 * the shared `page`, whose `y` tells how far it is filled, and newPage() puts the next sheet in
 * its place when a row has no room. Notes and page numbers come last, because the number of sheets
 * is known only then.
 */
import type { Column, Labelled, PrintDocument } from './document'
import { Drawing, type Page } from './drawing'
import { textWidth, wrapped } from './text'

const MARGIN = 40
const PAD = 5

interface Cell extends Column { x: number, width: number }

/** Whether the texts of a column may break into lines. Figures, codes and dates stay whole. */
const breaks = ({ right, values }: Column) => !right && values.some(text => /[\s\u2E80-\uFFFF]/.test(text))

/**
 * Gives each column its width. Columns whose texts may break share the room that the others leave; if that is too little,
 * the whole table is written smaller.
 */
function fit(columns: Column[], inner: number) {
  // Tries the sizes from 12 down to 7. The first at which the least widths fit is taken; 7 is
  // taken in any case, which ends the loop.
  for (let size = 12; ; size--) {
    const natural = columns.map(({ title, values, total }) =>
      Math.max(...[title, total, ...values].map(text => textWidth(text, size) * 1.05)) + 2 * PAD)
    // A column that may break is sure of only seven times the text size: at size 12 it starts with
    // at most 84, even if its longest text wants 300.
    const least = natural.map((width, at) => breaks(columns[at]!) ? Math.min(width, size * 7) : width)
    const spare = inner - least.reduce((sum, width) => sum + width, 0)
    if (spare < 0 && size > 7) continue
    const wanted = natural.map((width, at) => width - least[at]!)
    const missing = wanted.reduce((sum, width) => sum + width, 0)
    let x = MARGIN
    // With too little room, each wish is met in proportion: if two columns want 100 and 300 more
    // and 200 is spare, they get 50 and 150. With 500 spare, they get all they want and 50 each on
    // top.
    const cells = columns.map((column, at): Cell => {
      // Room that no column needs is shared by all of them alike.
      const share = missing > spare ? wanted[at]! / missing * spare : wanted[at]! + (spare - missing) / columns.length
      const width = least[at]! + share
      x += width
      return { ...column, x: x - width, width }
    })
    return { size, cells }
  }
}

/** Sheets of A4, or of a part of it, with the table's titles on each. */
export function drawSheets(document: PrintDocument, width: number, height: number): Page[] {
  const inner = width - 2 * MARGIN
  const { size, cells } = fit(document.columns, inner)
  const pages: Drawing[] = []
  const bottom = height - 36
  let page!: Drawing

  // Places the items on a grid of three columns. On a sheet 794 wide, a column is 238, so a text
  // 300 wide takes two of them.
  const labels = (items: Labelled[]) => {
    const column = inner / 3
    let at = 0
    let tallest = 0
    const next = () => {
      page.y += tallest
      at = tallest = 0
    }
    for (const { title, value, size: textSize = 12 } of items) {
      const text = title ? `${title}：${value}` : value
      const span = Math.min(3, Math.ceil((textWidth(text, textSize) + 8) / column))
      if (at + span > 3) next()
      tallest = Math.max(tallest, page.text(MARGIN + at * column, page.y, text, { size: textSize, width: span * column - 8 }) + 3)
      at += span
    }
    next()
  }

  const row = (textOf: (cell: Cell) => string, bold = false) => {
    // Measured before anything is drawn, so that a row moves to the next sheet as a whole. Two
    // lines at size 12 make 2 * 16.8 + 10 = 43.6.
    const tall = Math.max(1, ...cells.map(cell => breaks(cell) ? wrapped(textOf(cell), size, cell.width - 2 * PAD).length : 1)) * size * 1.4 + 2 * PAD
    if (page.y + tall > bottom) newPage()
    for (const cell of cells) {
      const style = { size, bold, align: cell.right ? 'end' as const : 'start' as const, width: breaks(cell) ? cell.width - 2 * PAD : undefined }
      page.text(cell.right ? cell.x + cell.width - PAD : cell.x + PAD, page.y + PAD, textOf(cell), style)
      page.line(cell.x, page.y, cell.x, page.y + tall)
    }
    page.line(width - MARGIN, page.y, width - MARGIN, page.y + tall)
    page.line(MARGIN, page.y, width - MARGIN, page.y)
    page.y += tall
    page.line(MARGIN, page.y, width - MARGIN, page.y)
  }

  const newPage = () => {
    page = new Drawing(width)
    pages.push(page)
    page.y = 30
    if (pages.length === 1 || document.repeatHeader) {
      if (document.logo) page.picture(document.logo, MARGIN, 20, 56)
      if (document.picture.top && document.picture.address) page.picture(document.picture.address, width - MARGIN - 56, 20, 56)
      page.write(width / 2, document.company, { size: 13, align: 'middle' })
      page.write(width / 2, document.title, { size: document.titleSize, bold: true, align: 'middle' })
      // The logo reaches down to 76, so the labels below it start at 84 or lower, however short
      // the company and title are.
      page.y = Math.max(page.y + 8, document.logo ? 84 : 0)
      labels(document.header)
      page.y += 4
    }
    if (cells.length) row(cell => cell.title, true)
  }

  newPage()
  for (let at = 0; at < document.rows; at++) row(cell => cell.values[at]!)
  if (document.rows && cells.some(cell => cell.total)) {
    row(cell => cell === cells[0] ? '合计' : cell.total, true)
  }

  page.y += 10
  if (page.y + 34 + document.footer.length * 8 > bottom) newPage()
  if (document.total) {
    const { title, value } = document.total
    // text() leaves `y` alone, so the value that write() draws next stands beside this title. The
    // value's width is an estimate, hence the 8% on top.
    page.text(width - MARGIN - textWidth(value, 24) * 1.08 - 10, page.y + 8, title, { size: 14, bold: true, align: 'end' })
    page.write(width - MARGIN, value, { size: 24, bold: true, align: 'end' })
  }
  labels(document.footer)
  if (!document.picture.top && document.picture.address) page.picture(document.picture.address, width - MARGIN - 60, Math.min(page.y, bottom - 60), 60)

  pages.forEach((drawing, at) => {
    drawing.y = height - 32
    const last = at === pages.length - 1
    if (document.note && (last || document.repeatFooter)) drawing.text(MARGIN, drawing.y, document.note.value, { size: document.note.size })
    if (document.numbered) drawing.text(width - MARGIN, drawing.y, `第 ${at + 1} 页，共 ${pages.length} 页`, { size: 11, align: 'end' })
  })
  return pages.map(drawing => ({ width, height, content: drawing.content }))
}
