/*
 * Turns a print task into the texts that go on paper. documentOf first has dataOf fetch a header
 * and rows, from a preview, a report or a bill, then fills the items of the layout with them. The
 * layout comes from two places: columns, header and footer items from the structure that the
 * client sent, page footer, pictures and repetition from the company's stored template. Values
 * pass through shown, which decides on decimals and special texts, so header, columns, sums and
 * total are written alike.
 */
import { amountLtoU } from '../../src/core/print/capitals'
import { isUncharged } from '../../src/core/print/charges'
import { viewBill } from '../bills/view'
import { fields, records, text, type Fields } from '../fields'
import { sumMoney } from '../money'
import { templateOf, type PrintColumn, type PrintItem, type PrintTemplate } from '../records/printtemplates'
import { report } from '../reports'
import { STOCK_BEFORE } from '../reports/movements'
import type { PrintTask, State } from '../state'

/**
 * In lower case, because the client's method name is lowered before it is compared.
 */
const REPORTS = 'qx.erp.bll.report.reportmanager.getdatalist'

export interface Labelled { title: string, value: string, size?: number }

/**
 * There is one value for each row. The total is an empty text if the column isn't summed.
 */
export interface Column { title: string, right: boolean, values: string[], total: string }

/** Everything that is printed, as texts. */
export interface PrintDocument {
  company: string
  title: string
  titleSize: number
  header: Labelled[]
  columns: Column[]
  rows: number
  footer: Labelled[]
  /** The amount of the bill, which is printed larger than the rest of the footer. */
  total?: Labelled
  note: Labelled | undefined
  numbered: boolean
  logo: string
  /**
   * The address holds the picture itself, or is empty if there is none.
   */
  picture: { address: string, top: boolean }
  repeatHeader: boolean
  repeatFooter: boolean
}

/**
 * The data is read when the page is drawn, with the rights of the operator who printed it. The client names the method for
 * it, but only reports and bills are read: opening a link must not change records.
 */
function dataOf({ structure, session }: PrintTask, state: State): { header: Fields, rows: Fields[] } {
  const { method, data } = fields(structure.exportinfo)
  const query = fields(data)
  // Reports and bills expect a full call, so one is put together from the session. Its say and
  // push do nothing.
  const call = { data: query, state, session, company: session.company, operator: session.operator, say: () => {}, push: () => {} }
  if (text(method).toLowerCase() === REPORTS) {
    // A report prints whole, whatever page of it the client was showing.
    const paging = { ...fields(query.reportparam), pagenumber: 0, pagerow: 100_000 }
    const reply = fields(report({ ...call, data: { ...query, reportparam: paging } }))
    // The row with the balance before the period is no movement. It is dropped here, before
    // columns are summed and rows are numbered.
    const rows = records(reply.datasource).filter(({ billcode }) => billcode !== STOCK_BEFORE)
    // Conditions and sums share one header, so a layout can name either. A sum wins over a
    // condition of the same name.
    return { header: { ...fields(query.conditionparam), ...fields(reply.sumdatasource) }, rows }
  }
  // Any other method is treated as a bill. A preview uses the data that came with the task and
  // reads no bill.
  const bill = fields(structure.isPreview ? structure.previewData : viewBill(call))
  return { header: fields(bill.header), rows: records(fields(bill.body0).datasource) }
}

/**
 * Reads the number in front of the unit: '14px' gives 14. A missing, unreadable or zero size falls
 * back to the usual one.
 */
const fontSize = (style: unknown, usual: number) => parseInt(text(fields(style)['font-size'])) || usual

export function documentOf(task: PrintTask, state: State): PrintDocument {
  const { structure, session: { company } } = task
  // A code without a template gives an empty one, and the print then has no note, page numbers or
  // pictures.
  const template = templateOf(company, Number(structure.code)) ?? {} as Partial<PrintTemplate>
  const { header, rows } = dataOf(task, state)
  const { MoneyPrecision, PricePrecision } = company.settings
  const formats = fields(structure.formatter)

  function shown(record: Fields, field: string) {
    // This field is worked out, not stored: the amount in capitals, taken from billmoney, or from
    // taxedmoney if that is 0 or missing.
    if (field === 'uptaxedmoney') return amountLtoU(record.billmoney || record.taxedmoney || 0)
    const value = record[field]
    // Lines of one product may differ only in colour and size.
    if (field === 'gfullname') return [value, record.deal1name, record.deal2name].filter(Boolean).join(' ')
    if (typeof value !== 'number') return text(value)
    // Applies to names that end in money, with or without one digit. A gift that has an amount
    // still shows it.
    if (/money\d?$/.test(field) && record.isgift && !value) return '赠品'
    const money = /money|total|jremain/.test(field)
    // Quantities and other plain numbers keep up to four decimals without trailing zeros, so
    // 2.50004 prints as 2.5.
    if (!money && !field.includes('price')) return String(Number(value.toFixed(4)))
    const rounded = value.toFixed(Number(money ? MoneyPrecision : PricePrecision))
    // The formatter's pattern isn't read, only whether there is one. With two decimals, 12.5
    // prints as 12.50 with it and as 12.5 without.
    return (money ? formats.money : formats.price) ? rounded : String(Number(rounded))
  }
  // Replaces each field name in braces by its value. Trimming removes the blanks that empty fields
  // leave at the ends.
  const filled = (item: PrintItem) => text(item.dataField).replace(/\{(\w+)\}/g, (_all, field: string) => shown(header, field)).trim()
  const visible = (items: unknown) => (records(items) as PrintItem[]).filter(item => item.visible)
  const labelled = (item: PrintItem): Labelled =>
    ({ title: item.type === 'Text' ? '' : text(item.title), value: filled(item), size: fontSize(item.style, 12) })

  const cols = (records(fields(structure.bodyItem).cols) as PrintColumn[]).filter(column => column.visible)
  const columns = cols.map(({ colname, title, sum }): Column => {
    // The column of row numbers is known by its title. It counts from 1 and ignores what the rows
    // hold.
    const numbered = title === '行号'
    return {
      title,
      right: sum || (rows.length > 0 && rows.every(row => typeof row[colname] === 'number')),
      values: rows.map((row, at) => numbered ? String(at + 1) : shown(row, colname)),
      total: sum ? shown({ [colname]: sumMoney(rows.map(row => Number(row[colname]) || 0)) }, colname) : '',
    }
  })

  const footer = visible(structure.footerItems).filter(item => !isUncharged(item, header))
  // The item must consist of just this placeholder. The first match is taken out of the footer and
  // printed apart, so it must be looked for after the uncharged items are gone.
  const total = footer.find(item => ['{billmoney}', '{taxedmoney}'].includes(item.dataField))
  // Items have their meaning by position: the first is the note, the second switches page numbers
  // on. The pictures below work likewise, logo first.
  const pageFooter = records(template.pageFooterItems) as PrintItem[]
  const pictures = template.globalItems ?? []
  // A title sent by the client goes before the one in the template, together with its style.
  const title = fields(structure.reportTitle).title ? fields(structure.reportTitle) : fields(template.reportTitle)
  return {
    company: company.realcompanyname,
    title: text(title.title),
    titleSize: fontSize(title.style, 22),
    header: visible(structure.headerItems).map(labelled).filter(item => item.value),
    columns,
    rows: rows.length,
    footer: footer.filter(item => item !== total).map(labelled).filter(item => item.value),
    total: total && { title: total.title, value: `￥${filled(total)}` },
    note: pageFooter[0]?.visible ? labelled(pageFooter[0]) : undefined,
    numbered: !!pageFooter[1]?.visible,
    logo: storedPicture(state, pictures[0]?.imgSrc),
    picture: { address: storedPicture(state, pictures[1]?.imgSrc), top: pictures[1]?.position === 'top-right' },
    repeatHeader: !!template.showPageHeader,
    repeatFooter: !!template.showPageFooter,
  }
}

/** The address of an uploaded picture. The print is a picture itself and can't load others, so their content is written into it. */
function storedPicture(state: State, address = '') {
  // Only what follows '/files/' is looked up, so the host in front of it doesn't matter. An
  // address without that part finds no file by its name.
  const file = state.files.get(address.split('/files/')[1] ?? '')
  return file && file.type.startsWith('image/') ? `data:${file.type};base64,${file.content.toString('base64')}` : ''
}
