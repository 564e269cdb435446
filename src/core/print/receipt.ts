import { printable } from '@/platform/gbk'
import { goodsName } from '../bills/BillLine'
import { GetMoney, GetPrice, GetQty } from '../formatter'
import { isUncharged } from './charges'
import { doSetPrintStr, onTransTemplate, PAPER_COLUMNS, ROW_NUMBER, setTemplateStr, strlen } from './receiptTemplate'
import type { PrintColumn, PrintData, PrintFields, PrintTemplate } from './records'

/**
 * A column on paper. If one line has no room for all columns, they go on several lines: `first` begins a new one.
 * The last line holds as many as it can.
 */
interface Cell { width: number, right: boolean, first: boolean }

/** The placeholder for the total of a bill: templates use either field. */
const total = /^\{(billmoney|taxedmoney)\}$/

/** The text that a receipt printer gets. The header record keeps the time of printing. */
export function receiptText(template: PrintTemplate, data: PrintData): string {
  const [laidTemplate, laidData] = layOut(template, data)
  const lines = doSetPrintStr(laidData, onTransTemplate(setTemplateStr(laidTemplate, laidData)))
  data.header.printtime = laidData.header.printtime
  // Blanks at the end of a full line would wrap to a line of their own.
  return printable(lines.map(line => `${line}\n`).join('').replace(/ +$/gm, ''))
}

/**
 * Aligns the columns, and writes the total in wide figures. The result is a template with a single column, and the
 * ready lines as its values.
 */
function layOut(template: PrintTemplate, { header, list }: PrintData): [PrintTemplate, PrintData] {
  const columns = (template.bodyItem?.cols ?? []).filter(column => column.visible && column.title !== ROW_NUMBER)
  const rows = Array.from(list, row => columns.map(({ colname }) => shown(row, colname)))
  const titles = columns.map(column => printable(column.title))
  const cells = fitPaper(columns, titles, rows, list)
  return [
    {
      ...template,
      bodyItem: { cols: [{ colname: 'receiptline', title: '{receipttitles}', visible: true }] },
      footerItems: template.footerItems?.filter(item => !isUncharged(item, header))
        .map(item => ({ ...item, dataField: item.dataField?.replace(total, '{wide$1}') })),
    },
    {
      header: {
        ...Object.fromEntries(Object.keys(header).map(field => [field, shown(header, field)])),
        receipttitles: inColumns(titles, cells),
        widebillmoney: wide(shown(header, 'billmoney')),
        widetaxedmoney: wide(shown(header, 'taxedmoney')),
      },
      list: rows.map(row => ({ receiptline: inColumns(row, cells) })),
    },
  ]
}

function fitPaper(columns: PrintColumn[], titles: string[], rows: string[][], list: PrintFields[]): Cell[] {
  const cells = columns.map(({ colname }, at): Cell => ({
    width: Math.max(...[titles, ...rows].map(texts => strlen(texts[at]))),
    right: list.length > 0 && Array.from(list).every(row => row[colname] == null || typeof row[colname] === 'number'),
    first: at === 0,
  }))
  let room = PAPER_COLUMNS
  for (let at = cells.length - 1; at >= 0; at--) {
    room -= cells[at]!.width
    const before = cells[at - 1]
    if (before && before.width < room) {
      room--
      continue
    }
    // The first column of a line takes the room that is left, so that the last one ends at the edge of the paper.
    cells[at]!.first = true
    cells[at]!.width += Math.max(room, 0)
    room = PAPER_COLUMNS
  }
  return cells
}

function inColumns(texts: string[], cells: Cell[]): string {
  return cells.map(({ width, right, first }, at) => {
    const blanks = ' '.repeat(Math.max(width - strlen(texts[at]), 0))
    const separator = first ? '\n' : ' '
    return (at ? separator : '') + (right ? blanks + texts[at] : texts[at] + blanks)
  }).join('')
}

/** The fields of bills, payments and statements that hold money. */
const money = /(money\d?|total|jremain|arap)$/

/** A field as it is printed: figures as the pages show them, an empty text for a missing value. */
function shown(record: PrintFields, field: string): string {
  const value = record[field]
  if (value == null) return ''
  if (typeof value !== 'number') return printable(field === 'gfullname' ? goodsName(record) : String(value)).replaceAll('\n', ' ')
  if (money.test(field)) return record.isgift && !value ? '赠品' : GetMoney(value)
  if (field.includes('price')) return GetPrice(value)
  return field.endsWith('qty') ? GetQty(value) : String(value)
}

/** Every printer that writes Chinese prints these characters twice as wide. */
const wide = (text: string) => text.replace(/[!-~]/g, char => String.fromCharCode(char.charCodeAt(0) + 0xFEE0))
