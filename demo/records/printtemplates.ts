/*
 * Builds the templates that lay out printed bills and reports. Small helpers make label items and
 * columns, which are combined into shared blocks and then into one table keyed by type of bill.
 * `templateOf` returns the company's own template if it has one and otherwise assembles a default
 * from the table. The blocks are shared between types, so the default is cloned before it leaves
 * and no caller can change them.
 */
import {
  Cost, CustomerPayment, Delivery, GoodsReceipt, Income, Purchase, PurchaseReturn, Sale, SaleReturn, StockCheck, SupplierPayment, Transfer,
} from './billkinds'

export type PrintItem = {
  type: string
  unique_id: string
  title: string
  dataField: string
  visible: boolean
  forcevisible?: boolean
  style?: Record<string, string>
}
type PrintPicture = {
  type: 'Img'
  unique_id: string
  name: string
  dataField: string
  imgSrc: string
  position: string
  printRepeat: string
  visible: boolean
}
export type PrintColumn = { colname: string, title: string, visible: boolean, forcevisible: boolean, sum: boolean }
/** How a type of bill or report is printed. Clients load the whole template and send it back whole. */
export type PrintTemplate = {
  billtype: number
  /** 1 A4, 2 half of A4, 3 a third of A4, 4 a receipt roll of 80 mm, 5 one of 58 mm. */
  papertype: number
  isUseConfig: boolean
  showPageHeader: boolean
  showPageFooter: boolean
  reportTitle: { title: string, style: Record<string, string> }
  headerItems: PrintItem[]
  bodyItem: { cols: PrintColumn[] }
  footerItems: PrintItem[]
  pageFooterItems: PrintItem[]
  globalItems: PrintPicture[]
}

/**
 * `rest` is spread last and so can replace any default. Without it, the field 'billcode' gives the
 * id billcode and the data field {billcode}; `statement` replaces the data field to show two dates
 * in one item.
 */
const item = (title: string, field: string, rest: Partial<PrintItem> = {}): PrintItem =>
  ({ type: 'LabelText', unique_id: field, title, dataField: `{${field}}`, visible: true, ...rest })
const off = { visible: false }

/** Columns from texts of title, field and marks: "!" is always printed, "-" is off at first, "+" is summed. */
const columns = (...texts: string[]) => [
  { colname: 'rownum', title: '行号', visible: true, forcevisible: false, sum: false },
  ...texts.map((text): PrintColumn => {
    // The text is split at spaces, so neither title nor field may contain one. '数量 mqty !+' gives
    // a column mqty that is visible, forced and summed, while '规格 spec' has no marks and is
    // visible but neither forced nor summed.
    const [title = '', colname = '', marks = ''] = text.split(' ')
    return { title, colname, visible: !marks.includes('-'), forcevisible: marks.includes('!'), sum: marks.includes('+') }
  }),
]

const goodsName = '商品名称 gfullname !'
const goodsPrices = columns(
  '商品编号 gcode -', goodsName, '规格 spec -', '条码 barcode -', '数量 mqty !+', '单位 mufullname !', '原价 mprice -', '折扣% discount -',
  '单价 mdiscountprice1 !', '金额 discountmoney1 !+', '备注 remark -',
)
const goodsMoved = columns('商品编号 gcode -', goodsName, '规格 spec', '条码 barcode -', '数量 mqty !+', '单位 mufullname !', '备注 remark')
const settled = columns('单据编号 frombillcode !', '单据金额 billmoney', '未结金额 jremain -', '优惠 cutofftotal', '本次结算 totalmoney !+')
const fees = columns('项目 afullname !', '金额 totalmoney !+')

const bill = [item('单据编号', 'billcode'), item('单据日期', 'billdate'), item('经手人', 'cfullname')]
const dealer = (title: string) => [
  item(title, 'dfullname'), ...bill, item('联系人', 'contactor'), item('电话', 'phone'), item('地址', 'addr'),
]
/**
 * The dealer comes first and the period second. The report 2504 relies on this order, as it drops
 * the dealer with `slice(1)`.
 */
const statement = (title: string) => [
  item(title, 'dfullname'), item('期间', 'begindate', { dataField: '{beginmodifydate} 至 {endmodifydate}' }),
]
const store = (title: string, field: string) => item(title, field, off)
const remark = item('备注', 'remark')

/**
 * Payments pass 'taxedmoney', which becomes the item's id as well as its data field. The total is
 * marked as forced in either case.
 */
const total = (field = 'billmoney') => item('合计金额', field, { forcevisible: true })
const capitals = item('大写金额', 'uptaxedmoney')
const goodsSums = [item('合计数量', 'qty'), item('商品金额', 'discountmoney1'), item('优惠', 'cutoffmoney'), item('税额', 'taxmoney')]
const goodsMoney = [...goodsSums, total(), capitals, remark]
const saleMoney = [...goodsSums, item('其它费用', 'feemoney'), total(), capitals, remark]
const accounts = item('账户', 'afullname1', { dataField: '{afullname1} {afullname2}' })
const paid = [accounts, item('优惠', 'cutoffmoney'), total('taxedmoney'), remark]
const fee = [accounts, total(), capitals, remark]

/**
 * The order matters, because `startingTemplate` takes the parts by position.
 */
type Parts = [title: string, header: PrintItem[], cols: PrintColumn[], footer: PrintItem[]]
/**
 * A type that has no entry here has no default, and `templateOf` then returns undefined unless the
 * company holds a template for it.
 */
const types: Record<number, Parts> = {
  [Sale]: ['销售单', [...dealer('客户'), store('出库仓库', 'soutfullname')], goodsPrices, saleMoney],
  [Delivery]: ['发货单', [...dealer('客户'), store('出库仓库', 'soutfullname')], goodsMoved, [item('合计数量', 'outqty'), remark]],
  [SaleReturn]: ['销售退货单', [...dealer('客户'), store('入库仓库', 'sinfullname')], goodsPrices, goodsMoney],
  [Purchase]: ['采购单', [...dealer('供应商'), store('入库仓库', 'sinfullname')], goodsPrices, goodsMoney],
  [GoodsReceipt]: ['收货单', [...dealer('供应商'), store('入库仓库', 'sinfullname')], goodsMoved, [item('合计数量', 'inqty'), remark]],
  [PurchaseReturn]: ['采购退货单', [...dealer('供应商'), store('出库仓库', 'soutfullname')], goodsPrices, goodsMoney],
  [Transfer]: ['调拨单', [...bill, item('调出仓库', 'soutfullname'), item('调入仓库', 'sinfullname')], goodsMoved, [item('合计数量', 'outqty'), remark]],
  [StockCheck]: ['盘点单', [...bill, item('仓库', 'sinfullname')], columns(
    '商品编号 gcode -', goodsName, '规格 spec', '账面数量 paperqty', '盘点数量 mqty !', '单位 mufullname !', '盈亏数量 offsetqty !', '备注 remark -',
  ), [remark]],
  [CustomerPayment]: ['收款单', dealer('客户'), settled, paid],
  [SupplierPayment]: ['付款单', dealer('供应商'), settled, paid],
  [Cost]: ['费用单', bill, fees, fee],
  [Income]: ['收入单', bill, fees, fee],
  2201: ['应收对账单', statement('客户'), columns(
    '日期 billdate !', '单据编号 billcode !', '类型 billname', '经手人 cfullname -', '应收金额 raisearmoney !+', '已收金额 reducearmoney !+', '期末应收 artotal !',
  ), [item('应收合计', 'raisearmoney'), item('已收合计', 'reducearmoney')]],
  2211: ['应付对账单', statement('供应商'), columns(
    '日期 billdate !', '单据编号 billcode !', '类型 billname', '经手人 cfullname -', '应付金额 raiseapmoney !+', '已付金额 reduceapmoney !+', '期末应付 aptotal !',
  ), [item('应付合计', 'raiseapmoney'), item('已付合计', 'reduceapmoney')]],
  2504: ['出入库对账', statement('').slice(1), columns(
    '日期 billdate !', '单据编号 billcode !', goodsName, '仓库 sfullname', '入库数量 inqty !+', '出库数量 outqty !+',
  ), [item('入库合计', 'inqty'), item('出库合计', 'outqty')]],
}

/**
 * Only the position 'top-right' gives 'first'. The two pictures of the default template are made
 * with other positions, so both get 'last'.
 */
const picture = (unique_id: string, name: string, position: string): PrintPicture =>
  ({ type: 'Img', unique_id, name, dataField: unique_id, imgSrc: '', position, printRepeat: position === 'top-right' ? 'first' : 'last', visible: true })

/** The company's template for a type of bill or report; undefined for a type that isn't printed. */
export const templateOf = ({ printtemplates }: { printtemplates: Map<number, PrintTemplate> }, billtype: number) =>
  printtemplates.get(billtype) ?? startingTemplate(billtype)

/**
 * The result is built anew at each call and is not put into the company's map. The custom text at
 * the foot is visible for types below 700 only, so the reports 2201, 2211 and 2504 start with it
 * hidden.
 */
function startingTemplate(billtype: number): PrintTemplate | undefined {
  const parts = types[billtype]
  if (!parts) return undefined
  const [title, headerItems, cols, footerItems] = parts
  // Cloning cuts the links to `remark`, `bill`, `goodsPrices` and other constants that several
  // types use. Without it, an edit to one template would show up in the defaults of the others.
  return structuredClone({
    billtype, papertype: 1, isUseConfig: true, showPageHeader: true, showPageFooter: true,
    reportTitle: { title, style: { 'font-size': '22px' } },
    headerItems,
    bodyItem: { cols },
    footerItems: [...footerItems, {
      type: 'Text', unique_id: 'usedefine1', title: '自定义文本', dataField: '货物请当面点清，如有疑问请于三日内联系。',
      visible: billtype < 700, style: { 'font-size': '12px' },
    }],
    pageFooterItems: [
      { type: 'Text', unique_id: 'pagefooter', title: '页脚', dataField: '谢谢惠顾', visible: true, style: { 'font-size': '12px' } },
      { type: 'Text', unique_id: 'pageno', title: '页码', dataField: '页码', visible: true },
    ],
    globalItems: [picture('logo', '公司Logo', ''), picture('ufimg1', '自定义图片', 'bottom-right')],
  })
}
