import type { Row } from '@/base/BasePage'
import { FreshList } from '@/base/FreshList'
import type { ListPageBase } from '@/base/ListPageBase'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { WebPrintRomoteClientService } from '@/base/WebPrintRomoteClientService'
import { billKind } from '@/core/bills/billKinds'
import { config } from '@/core/config'
import { DateRangePresets } from '@/core/DateRangePresets'
import { date } from '@/core/formatter'
import { PowerType } from '@/core/records'
import type { PageQuery } from '@/platform/pages'
import { ReportPrinting } from './ReportPrinting'

const dateFields = new Set(['billdate', 'modifydate', 'modifytime'])

export type Direction = 'asc' | 'desc'

/** A column whose heading sorts the rows. */
interface SortColumn {
  text: string
  /** The server's name of the column. */
  field: string
  /** The arrow that is lit until somebody has chosen an order. */
  lit?: Direction
}

/** The condition that a choice of the drawer stands for: the chosen codes, or `all` where "全部" is chosen. */
export function conditionOf<T>(codes: unknown, all: T) {
  return String(codes) === '-1' ? all : codes
}

/**
 * A report: a list with a period, an order, date headings and bills behind its rows. A derived page
 * names its `pageId` and its own conditions; the opener's parameters override both.
 */
export class ReportBase<T extends object = Row> extends FreshList<T> {
  override reportparam: Row = { orders: '', parid: 0, pagetype: 'erp', pagerow: 20, pagenumber: 0, searchtype: '' }
  /** The report's id on the server. */
  pageId = ''
  billType = 0
  /** The number of rows on all pages of the list together. */
  rowCount = 0
  sortFields: string[] = []
  /** The direction of all sort fields: "desc" or "asc". */
  sortFlags = 'desc'
  /** Headings that sort, by the names that `onSortChange` takes. In a report with such headings `sortFields` don't count. */
  sorts: Record<string, SortColumn> = {}
  /** The direction that the first tap on a heading sorts in. The next tap reverses it. */
  readonly firstSort: Direction = 'desc'
  /** With grouping on, the first row of each group carries the flag that `groupFlags` names. */
  groupEnable = false
  groupField = 'billdate'
  groupFlags = '_isGroupFirst'
  /** The default period, by its key in `DateRangePresets`. */
  dateRangeType: string | number = 2
  /** The conditions that hold the period on display. */
  periodFields: [begin: string, end: string] = ['begindate', 'enddate']
  /** The period also limits the days on which bills were written. */
  readonly bothDates: boolean = false
  /**
   * Choices in the drawer that wait for its "确认": `takeFilter` then makes conditions of them. All other
   * choices are bound to `conditionparam` and go with the next query, whatever starts it.
   */
  filter: Row = {}
  /** "重置" changes only the conditions that have defaults, and keeps the period and the opener's other parameters. */
  readonly resetKeepsRest: boolean = false
  /** Totals show below a list without rows, too. */
  readonly emptyTotals: boolean = false
  /** Leaving the drawer by its side or by the back key counts as "确认". */
  readonly closeConfirms: boolean = false
  readonly printing = new ReportPrinting(this as ListPageBase)

  get hasMultipleStock(): boolean {
    return Boolean(config.getErpCfg().HasMultipleStock)
  }

  /** The company delivers and receives goods with bills of their own. */
  get enableDelivery(): boolean {
    return Boolean(config.getErpCfg().EnableReceiveAndDeliveryByEnterprice)
  }

  get defaultBeginDate(): string {
    return DateRangePresets.getDateRange(this.dateRangeType).begindate
  }

  get defaultEndDate(): string {
    return DateRangePresets.getDateRange(this.dateRangeType).enddate
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    // Looks for printers now, so that they are known when somebody prints.
    WebPrintRomoteClientService.start()
  }

  // The query

  override getParam() {
    super.getParam()
    this.conditionparam = {
      ...this.conditionparam,
      pageid: this.pageId,
      begindate: this.defaultBeginDate,
      enddate: this.defaultEndDate,
      ...this._request_params,
    }
    this.alignDates()
    // The drawer begins with what the opener chose, so that "确认" keeps it.
    for (const field of Object.keys(this.filter)) {
      const given: unknown = this._request_params[field]
      if (given && Number(given) !== 0) this.filter[field] = String(given)
    }
  }

  protected alignDates() {
    if (!this.bothDates) return
    const { begindate, enddate } = this.conditionparam
    Object.assign(this.conditionparam, { beginmodifydate: begindate, endmodifydate: enddate })
  }

  /** Asks in the page's own order; the first query leaves the order to the server. */
  override doQuery() {
    this.reportparam.orders = this.getSortPattern()
    super.doQuery()
  }

  getSortPattern(): string {
    if (Object.keys(this.sorts).length) return this.reportparam.orders
    if (!this.sortFlags) return ''
    return this.sortFields.map(field => `${field.trim()} ${this.sortFlags}`).join(',')
  }

  onChoosingDates() {
    const [begin, end] = this.periodFields
    const { [begin]: from, [end]: to } = this.conditionparam
    this.openPickerDateRange({ start: from, end: to }, this.conditionparam, begin, end, () => this.onPeriodChosen())
  }

  onPeriodChosen() {
    this.alignDates()
    this.doQuery()
  }

  onSortFlagsChange() {
    this.sortFlags = this.sortFlags === 'desc' ? 'asc' : 'desc'
    this.doQuery()
  }

  /** The direction in which a column sorts the rows now; undefined if the rows are sorted by another one. */
  sortOf(name: string): Direction | undefined {
    const { field, lit } = this.sorts[name]!
    const { orders } = this.reportparam
    if (!orders) return lit
    return [`${field} asc`, `${field} desc`].includes(orders) ? orders.slice(field.length + 1) : undefined
  }

  onSortChange(name: string) {
    const now = this.sortOf(name)
    const next = now ? now === 'asc' ? 'desc' : 'asc' : this.firstSort
    this.reportparam.orders = `${this.sorts[name]!.field} ${next}`
    this.doQuery()
  }

  // The filter drawer

  getDefaultFilter(): Row {
    return {}
  }

  takeFilter() {
    for (const [field, codes] of Object.entries(this.filter)) this.conditionparam[field] = conditionOf(codes, '')
  }

  override onFilterConfirm() {
    this.takeFilter()
    super.onFilterConfirm()
  }

  override onFilterClear() {
    this.filter = this.getDefaultFilter()
    const defaults = this.getDefaultConditionParam()
    if (this.resetKeepsRest) Object.assign(this.conditionparam, defaults)
    else this.conditionparam = defaults
    this.close()
    this.doQuery()
  }

  onDrawerLeft() {
    if (this.closeConfirms) this.onFilterConfirm()
  }

  override dataHandler(reply: ListReply<T>, sent: ListQuery): ListReply<T> {
    const { datasource, rowcount, sumdatasource } = reply.datasource ? reply : {}
    this.rowCount = rowcount ?? 0
    this.summary = sumdatasource ?? {}
    if (datasource && this.groupEnable) this.markGroups(datasource, sent)
    return reply
  }

  /** Marks the first row of each group. A group that began on the page before gets no second heading. */
  private markGroups(rows: T[], sent: ListQuery) {
    let before = sent.reportparam.pagenumber === 0 ? undefined : this.datasource.at(-1)
    for (const row of rows) {
      const first = !before || this.getItemGroupKey(row) !== this.getItemGroupKey(before)
      Object.assign(row, { [this.groupFlags]: first })
      before = row
    }
  }

  /** Rows of one day form a group, whatever their time. */
  getItemGroupKey(row: T): unknown {
    const value: unknown = (row as Row)[this.groupField]
    return dateFields.has(this.groupField) ? date(value, 'yyyy-MM-dd') : value
  }

  // Bills

  openBillById(viewname: string, billid: number | string) {
    this.openView(viewname, { billid, backFrom: true })
  }

  /** The label of a row whose bill can be opened. Empty where a row has no bill, or the operator may not see it. */
  billAction(billtype: number | string): '查看' | '' {
    return billKind(billtype)?.page && this.hasViewPower(billtype) ? '查看' : ''
  }

  openBillByBillTypeAndId(billtype: number | string, billid: number | string) {
    const viewname = billKind(billtype)?.page
    if (viewname) this.openBillById(viewname, billid)
  }

  /** Opens a new bill in place of the report: going back from it doesn't lead here. */
  addNewBill(billtype: number | string) {
    const viewname = billKind(billtype)?.page
    if (viewname) this.replaceView(viewname)
  }

  // For the views

  /** The share of a total in percent, with at most two places. */
  getPercent(value?: number | string | null, total?: number | string | null): number {
    if (total != null && !Number(total)) return 0
    if (value == null || total == null) return 100
    return Math.round(Number(value) / Number(total) * 10000) / 100 || 0
  }

  hasViewPower(powercode: number | string): boolean {
    return config.hasPower(powercode, PowerType.View)
  }

  hasEnablePower(powercode: number | string): boolean {
    return config.hasPower(powercode, PowerType.Enable)
  }
}
