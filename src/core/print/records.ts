import type { Flag } from '../records'

/** A bill, or a row of a report. The template names the fields that are printed. */
export type PrintFields = Record<string, unknown>

interface PrintStyle { 'font-size'?: string }

/** A text, a labelled value or a picture. `dataField` holds fixed text and "{field}" placeholders, or the key of a picture. */
export interface PrintItem {
  type?: string
  unique_id?: string
  title?: string
  name?: string
  dataField?: string
  visible?: Flag
  /** The operator can't switch it off. */
  forcevisible?: Flag
  cfield?: boolean
  style?: PrintStyle
  imgSrc?: string
  position?: string
  printRepeat?: string
}

export interface PrintColumn {
  colname: string
  title: string
  visible?: Flag
  forcevisible?: Flag
  /** The column is summed up. */
  sum?: Flag
}

/** How one type of bill or report is printed. The server's further fields travel along. */
export interface PrintTemplate {
  billtype: number
  /** 1 A4, 2 half, 3 a third of it; 4 and 5 are receipt rolls of 80 and 58 mm. */
  papertype?: number
  isUseConfig?: Flag
  showPageHeader?: Flag
  showPageFooter?: Flag
  reportTitle?: { title?: string, style?: PrintStyle }
  headerItems?: PrintItem[]
  bodyItem?: { cols?: PrintColumn[] }
  /** The last one is the company's own text. */
  footerItems?: PrintItem[]
  /** The page footer's text, then the page number. */
  pageFooterItems?: PrintItem[]
  /** The logo, then a picture of the company's own. */
  globalItems?: PrintItem[]
}

/** A bill with its lines, or a report's totals with its rows. */
export interface PrintData {
  header: PrintFields
  list: PrintFields[]
}

/** What the print server needs to print something: it fetches the data itself, by `exportinfo`. */
export interface PrintStructure extends PrintFields {
  type: 'pdf' | 'image'
  exportinfo: { method: string, data: object }
  reportTitle: PrintTemplate['reportTitle'] | ''
}

/** The print page edits a template, or prints something with it. */
export const ConfigType = { Edit: 1, Print: 2 } as const

/** The print server's pages. */
export type PrintKind = 'ticket' | 'report'

export const isReceiptPaper = (papertype?: number) => papertype === 4 || papertype === 5
