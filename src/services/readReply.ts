import { markRaw } from 'vue'

/**
 * The fields of replies by which pages count, compare or decide: the service may send them as texts ("1", "60.00",
 * "False"). Codes, phone numbers and settings that a page edits as texts don't belong here: "001" is not 1.
 */
const figures = new Set([
  // Records: ids, places in their trees, marks
  'aid', 'brandid', 'cid', 'CID', 'dealertypeid', 'dealid', 'dealtype', 'did', 'gid', 'groupid', 'nodeid', 'opid', 'parentid',
  'powertypes', 'roleid', 'sid', 'skuid', 'uid', 'default_sid', 'defaultclerk', 'flag', 'isdefault', 'isparent', 'issys', 'su',
  'scope_bill_creator',

  // Products
  'deal1id', 'deal2id', 'deal3id', 'usedeal1', 'usedeal2', 'usemultiunit', 'unitrate', 'unittype', 'usetype', 'isputon', 'tag', 'fvalue',
  'price', 'buyprice', 'costprice', 'prebuyprice', 'presaleprice', 'retailprice', 'saleprice', 'initqty', 'qty', 'realqty', 'real_qty',
  'buydiscount', 'salediscount', 'upperlimit', 'lowerlimit',

  // Bills
  'billid', 'billtype', 'status', 'fromsys', 'print_count', 'online', 'did3', 'soutid', 'sinid', 'ifposted', 'isreturn',
  'frombillid', 'frombilltype', 'orderbillid', 'orderbilltype', 'aid1', 'aid2', 'faid', 'feeaid', 'feecarrier',
  'money', 'money1', 'money2', 'money3', 'afmoney', 'feemoney', 'fmoney', 'billmoney', 'couponmoney', 'cutoffmoney', 'cutofftaxedmoney',
  'cutofftotal', 'discountamount', 'discountmoney', 'discountmoney1', 'salediscountmoney', 'scoremoney', 'summoney', 'taxedmoney',
  'taxmoney', 'totalmoney', 'discount', 'tax', 'inqty', 'outqty', 'canpostedinqty', 'canpostedoutqty', 'postedinqty', 'postedoutqty',
  'offsetinqty', 'offsetoutqty',

  // Lines of bills
  'muid', 'isgift', 'mqty', 'offsetqty', 'paperqty', 'qtyrate', 'nqtyrate', 'mprice', 'srcprice', 'mdiscountprice', 'mdiscountprice1',
  'mtaxedprice',

  // Arrears and balances
  'apini', 'arini', 'aptotal', 'artotal', 'armoney', 'billarap', 'creditlimit', 'ifsettled', 'ifsettled_account', 'initotal',
  'jremain', 'jremain_account', 'jtotal', 'jtotal_account', 'newarap', 'newprearap', 'oldarap', 'oldprearap', 'pretotal',
  'raiseapmoney', 'raisearmoney', 'reduceapmoney', 'reducearmoney',

  // Lists and reports
  'rowcount', 'number', 'total', 'totalbalance', 'totald', 'totalj', 'totaldealer', 'totalqty', 'fktotal', 'sktotal', 'wftotal', 'wstotal',
  'yftotal', 'yjtotal', 'costmoney', 'salemoney', 'profit', 'saleprofit', 'margin', 'adddeadlernumber', 'dealernumber', 'dealderprice',
  'buycount', 'goodscount', 'incount', 'outcount', 'salecount',

  // Answers
  'success', 'isrepeat', 'isFlagChanged', 'changedpwd', 'showreg',

  // Print templates
  'papertype', 'isUseConfig', 'showPageHeader', 'showPageFooter', 'visible', 'forcevisible', 'sum',

  // Who is signed in, and how the company is set up
  'IsAdministrator', 'IsSU', 'b2b_has', 'b2c_has', 'defaultsid', 'QtyPrecision', 'PricePrecision', 'MoneyPrecision',
  'ForceDecimal', 'ForceMoney', 'ModifyPrice', 'ModifyDiscount', 'EnableMuiltAaccountPayRec', 'ArapSettleByOrder', 'HasMultipleStock',
  'EnableBuyTaxRate', 'BuyTaxRate', 'EnableSaleTaxRate', 'SaleTaxRate', 'EnableBuyCutRate', 'BuyCutRate', 'EnableSaleCutRate', 'SaleCutRate',
  'IsSelectConfig', 'RemotePrint', 'ViewCost', 'BuyWithoutViewCost', 'EnableReceiveAndDeliveryByEnterprice', 'AllowNegativeStockOrder',
  'g_guige_enable', 'g_xinghao_enable', 'g_chandi_enable', 'EnableVolume', 'EnableWeight', 'Deal1Enable', 'Deal2Enable', 'EnableBrand',
  'EnableCommodityBarcode', 'EnableB2B2C', 'EnableTradePrice', 'ViewTradePrice', 'EnableRetailPrice', 'ViewRetailPrice',
  'EnablePresetPrice', 'ViewPresetPrice', ...[1, 2, 3, 4, 5, 6, 7, 8].flatMap(kind => [`EnableDefaultPrice${kind}`, `ViewDefaultPrice${kind}`]),
  'enable_helpcode', 'enableweight', 'enablevolume', 'ShopManage', 'VisitorVisits', 'VisitorOrders',
])

/** Fields that hold lists. The service may send null for an empty one. */
const lists = new Set([
  'datasource', 'children', 'goodsunit', 'unitlist', 'skus', 'deal1s', 'deal2s', 'initstock', 'details', 'feelist', 'powertypes',
  'cols', 'headerItems', 'footerItems', 'pageFooterItems', 'globalItems',
])

const switches = new Map([['true', true], ['True', true], ['false', false], ['False', false]])

/** Small figures may come as "1E-05". */
const plainFigure = /^-?(?:0|[1-9]\d*)?(?:\.\d+)?(?:E-\d+)?$/

/**
 * Reads a figure or a switch. An empty text means that there is no figure. Other texts stay as they are: "**" stands
 * for a figure that the operator may not see, and "007" is a code.
 */
function figureOf(text: string): unknown {
  if (!text) return null
  if (!plainFigure.test(text)) return switches.get(text) ?? text
  const number = Number(text)
  // As a number, a longer figure would lose its last digits.
  return Math.abs(number) <= Number.MAX_SAFE_INTEGER ? number : text
}

/** Under this key a record keeps its fields as they came, if `readReply` has changed any. Copies by `...` have it too. */
const received = Symbol('received')

interface ReadRecord extends Record<string, unknown> {
  [received]?: Record<string, unknown>
}

/** Raw, as pages watch all that is typed into a record: its fields as they came would double that work. */
const keep = (record: ReadRecord) => markRaw({ ...record })

/**
 * Makes figures and switches of a reply numbers and booleans, in place. Replies may have a thousand rows of sixty
 * fields: `Object.values` takes half the time of reading one field after the other.
 */
export function readReply(record: ReadRecord) {
  const fields = Object.keys(record)
  const values = Object.values(record)
  for (let at = 0; at < values.length; at++) {
    const field = fields[at]!
    const value = values[at]
    if (typeof value === 'string') {
      if (figures.has(field)) {
        record[received] ??= keep(record)
        record[field] = figureOf(value)
      }
    }
    else if (value === null) {
      if (lists.has(field)) {
        record[received] ??= keep(record)
        record[field] = []
      }
    }
    else if (Array.isArray(value)) {
      readList(value, figures.has(field))
    }
    else if (typeof value === 'object') {
      readReply(value as ReadRecord)
    }
  }
}

function readList(list: unknown[], areFigures: boolean) {
  for (const [at, value] of list.entries()) {
    if (areFigures && typeof value === 'string') list[at] = figureOf(value)
    else if (value && typeof value === 'object') readReply(value as ReadRecord)
  }
}

/** Makes a record of some fields of a received one. Unchanged fields go back to the service as they came. */
export function partOf<T extends object>(record: ReadRecord, fields: T): T {
  return Object.assign(fields, { [received]: record[received] })
}

/** For `JSON.stringify`: fields that haven't changed since `readReply` go back to the service as they came. */
export function asReceived(this: ReadRecord, field: string, value: unknown): unknown {
  const came = this[received]?.[field]
  if (came === null) return Array.isArray(value) && !value.length ? null : value
  return typeof came === 'string' && figures.has(field) && figureOf(came) === value ? came : value
}
