import { amountLtoU } from './capitals'
import type { PrintData, PrintFields, PrintItem, PrintTemplate } from './records'

/** A template text by its sections; each line may hold placeholders. */
interface TranslatedTemplate {
  header: string[]
  details: string[]
  partsum: string[]
  footer: string[]
}

/** How many characters fit on a line of the narrowest paper. */
export const PAPER_COLUMNS = 32

export const ROW_NUMBER = '行号'
const CAPITALS = '大写金额'

const rule = (char: string) => char.repeat(PAPER_COLUMNS)

/** The text template of a receipt. It has one detail line for each record, with the fields to print in braces. */
export function setTemplateStr(template: PrintTemplate, data: PrintData): string {
  const columns = (template.bodyItem?.cols ?? []).filter(column => column.visible && column.title !== ROW_NUMBER)
  const detail = columns.map(column => `{${column.colname}}   `).join('')
  const pageFooter = template.pageFooterItems?.[0]
  return [
    `         ${template.reportTitle?.title ?? ''}`,
    rule('='),
    ...visible(template.headerItems).map(labelled),
    rule('='),
    columns.map(column => `${column.title} `).join(''),
    rule('-'),
    '#明细',
    ...Array.from(data.list, () => detail),
    '#明细结束',
    rule('-'),
    ...visible(template.footerItems).map(footerLine),
    rule('-'),
    pageFooter?.visible ? pageFooter.dataField ?? '' : '',
    '',
    '',
  ].join('\n')
}

const visible = (items: PrintItem[] = []) => items.filter(item => item.visible)

const labelled = ({ title = '', dataField = '' }: PrintItem) => `${title}:${dataField}`

function footerLine(item: PrintItem): string {
  if (item.title === CAPITALS) return `${CAPITALS}:{billmoney}`
  return item.unique_id === 'usedefine1' ? item.dataField ?? '' : labelled(item)
}

/** Each section ends at a line that contains the marker of the next one. Lines with markers aren't printed. */
const sections: [section: keyof TranslatedTemplate, next?: string][] = [
  ['header', '#明细'],
  ['details', '#明细结束'],
  ['footer', '#小计'],
  ['partsum', '#小计结束'],
  ['footer'],
]

export function onTransTemplate(text: string): TranslatedTemplate {
  const translated: TranslatedTemplate = { header: [], details: [], partsum: [], footer: [] }
  let at = 0
  for (const line of text.split('\n')) {
    const [section, next] = sections[at]!
    if (next && line.includes(next)) at++
    else translated[section].push(line.replace('#rownum', '{2rownum}'))
  }
  return translated
}

/** The lines of the receipt, without part sums. Notes the time of printing in the header record. */
export function doSetPrintStr({ header, list }: PrintData, template: TranslatedTemplate): string[] {
  const top = template.header.map(line => doFillPrintData(header, line))
  const details = template.details.map((line, at) => doFillPrintData(list[at] ?? {}, line))
  header.printtime = printTime(new Date())
  const footer = template.footer.map(line => doFillPrintData(header, line))
  return [...top, ...details, ...footer].map(line => `${line}\n`)
}

function printTime(now: Date): string {
  return `${now.getFullYear()}-${now.getMonth() + 1}-${now.getDate()} ${now.getHours()}:${now.getMinutes()}:${now.getSeconds()}`
}

/** A field in braces, with the width of its cell before the name if it has one. */
const placeholder = /\{(?=\w)(\d*)(\w*)\}/g

/** Fills in all fields in one pass, so that braces in a value are never taken for a field. */
export function doFillPrintData(record: PrintFields, line: string): string {
  const filled = line.replace(placeholder, (_field, width: string, name: string) => {
    const value = record[name]
    return value == null ? '' : createPrintString2(value, Number(width))
  })
  return line.includes(CAPITALS) && line.search(placeholder) >= 0 ? doTransMoneyToUMoney(filled) : filled
}

/** Fills the cell with blanks, or cuts the value to as many characters as the cell is wide. */
function createPrintString2(value: unknown, width: number): string {
  const text = String(value)
  const length = strlen(text)
  if (length < width) return text + ' '.repeat(width - length)
  return width > 0 ? text.slice(0, width) : text
}

/** How many columns a text takes on paper: Chinese characters take two. */
export function strlen(value: unknown): number {
  let length = 0
  for (const unit of String(value).split('')) {
    const code = unit.charCodeAt(0)
    length += (code >= 1 && code <= 126) || (code >= 0xFF60 && code <= 0xFF9F) ? 1 : 2
  }
  return length
}

function doTransMoneyToUMoney(line: string): string {
  const [title, amount] = line.split(':')
  return amount === undefined ? line : `${title}:${amountLtoU(amount)}`
}
