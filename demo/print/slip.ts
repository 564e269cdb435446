/*
 * Draws a print document as one narrow receipt whose height follows from its content. linesOf()
 * first spreads the columns over one or more lines; row() then uses that same layout for the
 * titles and for each row of values, so that they stand below one another. Everything is drawn
 * from top to bottom, with `slip.y` as the shared position.
 */
import type { Column, PrintDocument } from './document'
import { Drawing, type Page } from './drawing'
import { textWidth } from './text'

const MARGIN = 9
const SIZE = 12
const GAP = 6

interface Cell extends Column { width: number }

/** Splits the columns into lines, beginning with the last column: those that don't fit beside it, such as long names, go above. */
function linesOf(columns: Column[], width: number): Cell[][] {
  const lines: Cell[][] = [[]]
  let room = width
  // With a width of 284, an amount of 60 and a quantity of 50 leave 162, so a name of 240 opens a
  // line above them. A column too wide even for an empty line is cut to the width, and its texts
  // wrap.
  for (const column of [...columns].reverse()) {
    const needed = Math.max(...[column.title, ...column.values].map(text => textWidth(text, SIZE)))
    if (lines[0]!.length && needed > room) {
      lines.unshift([])
      room = width
    }
    lines[0]!.unshift({ ...column, width: Math.min(needed, room) })
    room -= needed + GAP
  }
  for (const line of lines) {
    // Starting at -GAP cancels the gap after the last cell. The first cell takes what is left
    // over, so that the line ends at the right margin.
    const used = line.reduce((sum, cell) => sum + cell.width + GAP, -GAP)
    if (line[0]) line[0].width += Math.max(width - used, 0)
  }
  return lines
}

/** A receipt on a roll of paper: as long as it needs to be. */
export function drawSlip(document: PrintDocument, width: number): Page[] {
  const slip = new Drawing(width)
  const inner = width - 2 * MARGIN
  const centred = (text: string, size: number, bold = false) =>
    slip.write(width / 2, text, { size, bold, align: 'middle', width: inner })
  const rule = (dashed = true) => {
    slip.line(MARGIN, slip.y + 5, width - MARGIN, slip.y + 5, dashed)
    slip.y += 10
  }
  const row = (lines: Cell[][], textOf: (cell: Cell) => string, bold = false) => {
    for (const line of lines) {
      let x = MARGIN
      let height = 0
      for (const cell of line) {
        const style = { size: SIZE, bold, width: cell.width + 1, align: cell.right ? 'end' as const : 'start' as const }
        height = Math.max(height, slip.text(cell.right ? x + cell.width : x, slip.y, textOf(cell), style))
        x += cell.width + GAP
      }
      // The tallest cell decides where the next line begins, as texts beside it may have wrapped.
      slip.y += height
    }
  }

  slip.y = 12
  centred(document.company, SIZE)
  slip.y += 2
  centred(document.title, Math.min(document.titleSize, 20), true)
  slip.y += 4
  for (const { title, value } of document.header) slip.write(MARGIN, title ? `${title}：${value}` : value, { size: SIZE, width: inner })
  rule(false)

  const lines = linesOf(document.columns.filter(column => column.title !== '行号'), inner)
  row(lines, cell => cell.title)
  rule()
  for (let at = 0; at < document.rows; at++) {
    row(lines, cell => cell.values[at]!)
    slip.y += 4
  }
  rule(false)

  if (document.total) {
    const { title, value } = document.total
    slip.text(MARGIN, slip.y + 7, title, { size: 14, bold: true })
    // The value shares its line with the title, for which 70 is kept. With an inner width of 201,
    // "1234567.89" would be 133.9 wide at size 24, more than the 131 left, so it is written at 18.
    slip.write(width - MARGIN, value, { size: textWidth(value, 24) < inner - 70 ? 24 : 18, bold: true, align: 'end' })
    slip.y += 2
  }
  for (const { title, value } of document.footer) slip.write(MARGIN, title ? `${title}：${value}` : value, { size: SIZE, width: inner })
  if (document.note) {
    rule()
    centred(document.note.value, SIZE)
  }
  return [{ width, height: Math.ceil(slip.y + 24), content: slip.content }]
}
