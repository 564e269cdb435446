/*
 * Builds the description of a print job from a template, the header fields and the company's
 * settings. A shared base holds the session fields, items and number formats, and the exported
 * builders spread it and then override what differs, so the order of keys decides which value
 * wins. The report builders start from the sharing one, so a change there also reaches report
 * pictures and report prints, while the builder for printing a bill takes only the base. Settings
 * are read on each call and not kept here.
 */
import { Request } from '@/services/request'
import { config } from '../config'
import type { ErpCfg } from '../records'
import { isReceiptPaper, type PrintColumn, type PrintFields, type PrintItem, type PrintStructure, type PrintTemplate } from './records'

/** Types of bills whose amounts show what the goods cost: purchases, and transfers between stores. */
const buying = new Set([501, 502, 503, 504, 505, 506])
const moving = new Set([701, 710, 711, 702, 721, 722, 707, 709, 745, 744, 746, 733, 734, 705, 706])

/**
 * The numbering in `dataField` starts again at 1 in each call, while `unique_id` keeps the given
 * number: the first footer text is 自定义文本1 with usedefine4. So `unique_id` is what tells header and
 * footer texts apart.
 */
const ownTexts = (...ids: number[]): PrintItem[] => ids.map((id, at) => ({
  type: 'Text', dataField: `自定义文本${at + 1}`, unique_id: `usedefine${id}`, visible: false, cfield: true,
}))

/**
 * The logo must stay first, because the position decides the key: place 0 gives logo, the others
 * give ufimg1 to ufimg5.
 */
const pictures = ['公司Logo', '自定义图片1', '自定义图片2', '自定义图片3', '自定义图片4', '自定义图片5']

function getHeaderStructure({ billtype, headerItems = [] }: PrintTemplate): PrintItem[] {
  const { ViewCost, BuyWithoutViewCost } = config.getErpCfg()
  // With ViewCost off, type 501 follows BuyWithoutViewCost, type 701 shows no amount, and a type
  // in neither set does show it.
  const seesAmount = ViewCost || (buying.has(billtype) ? BuyWithoutViewCost : !moving.has(billtype))
  const capitals = { type: 'LabelText', title: '大写金额', dataField: '{uptaxedmoney}', unique_id: 'uptaxedmoney', visible: false }
  return [...headerItems, ...seesAmount ? [capitals] : [], ...ownTexts(1, 2, 3, 7, 8)]
}

const getGlobalStructure = (): PrintItem[] => pictures.map((name, at) => {
  const key = at ? `ufimg${at}` : 'logo'
  return { type: 'Img', name, dataField: key, unique_id: key, visible: false }
})

/** Number formats with all decimals, if the company wants to see them. */
function getFormatter({ ForceMoney, MoneyPrecision, ForceDecimal, PricePrecision }: ErpCfg) {
  const places = (precision?: number) => `0.${'0'.repeat(Number(precision) || 0)}`
  // A format whose switch is off is left out altogether. With ForceMoney on and a precision of 2,
  // money becomes "0.00".
  return {
    ...ForceMoney ? { money: places(MoneyPrecision) } : {},
    ...ForceDecimal ? { price: places(PricePrecision) } : {},
  }
}

/**
 * Two summed columns named a and b give "a,b"; a template without columns gives an empty text.
 */
const getPrintSumField = (columns: PrintColumn[] = []) =>
  columns.filter(column => column.sum).map(column => column.colname).join(',')

/**
 * Arrays and the body are copied one level deep, so adding to the result leaves the template's
 * lists alone, but the items inside are still the template's own objects.
 */
function getStructure(template: PrintTemplate, header: PrintFields) {
  return {
    code: template.billtype,
    id: template.billtype,
    // The print server fetches the data in the operator's name.
    tok: Request.tok,
    s: Request.s,
    profileid: config.getCurentUser().CurrentProfileid,
    pageHeaderItems: [],
    pageFooterItems: [{ type: 'Text', dataField: '当前第#page页 总共#totalpage页' }] as PrintItem[],
    reportTitle: '' as PrintStructure['reportTitle'],
    exportTitle: '' as PrintStructure['reportTitle'],
    headerItems: getHeaderStructure(template),
    bodyItem: { ...template.bodyItem },
    footerItems: [...template.footerItems ?? [], ...ownTexts(4, 5, 6, 9, 10)],
    globalItems: getGlobalStructure(),
    isbill: true,
    isPos: false,
    headerData: header,
    formatter: getFormatter(config.getErpCfg()),
  }
}

/** For printing a bill. */
export function getPrintStructure(template: PrintTemplate, header: PrintFields): PrintStructure {
  const { billtype, billid } = header
  // These keys must follow the spread. They replace the base's page number line with the
  // template's own page footer, which may be empty, and take the type from the header instead of
  // the template.
  return {
    ...getStructure(template, header),
    billtype,
    code: billtype,
    id: billtype,
    exportinfo: {
      method: 'qx.erp.bll.bill.billbllmanager.getfulldatabyprint',
      data: { billtype, billid, sumfileds: getPrintSumField(template.bodyItem?.cols) },
    },
    isTempStructure: true,
    isUseConfig: true,
    isPos: isReceiptPaper(template.papertype),
    type: 'pdf',
    remoteprint: false,
    showPageFooter: true,
    showPageHeader: true,
    pageFooterItems: template.pageFooterItems ?? [],
    reportTitle: template.reportTitle,
    exportTitle: template.reportTitle,
  }
}

/** For a picture of a bill that can be shared. */
export function getPrintOrShareStructure(template: PrintTemplate, header: PrintFields): PrintStructure {
  const { billtype, billid } = header
  return {
    ...getStructure(template, header),
    exportinfo: { method: 'qx.erp.bll.bill.billbllmanager.getfulldata', data: { billtype, billid } },
    type: 'image',
  }
}

/** For a picture of a report. The print server fetches the rows with the page's own query. */
export function getReportShareStructure(template: PrintTemplate, summary: PrintFields, query: object): PrintStructure {
  // The spread comes first, so the report query replaces the bill query that the sharing builder
  // has put into `exportinfo`.
  return {
    ...getPrintOrShareStructure(template, summary),
    exportinfo: { method: 'qx.erp.bll.report.reportmanager.getdatalist', data: query },
  }
}

/** For printing a report. */
export function getReportPrintStructure(template: PrintTemplate, summary: PrintFields, query: object): PrintStructure {
  // Taking `isbill` out leaves the key absent, not false.
  const { isbill: _bill, ...structure } = getReportShareStructure(template, summary, query)
  return { ...structure, type: 'pdf', reportTitle: template.reportTitle, exportTitle: template.reportTitle, isTempStructure: true } as PrintStructure
}
