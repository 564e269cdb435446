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
  /** The server's name of it. */
  field: string
  /** The arrow that is lit until somebody has chosen an order. */
  lit?: Direction
}

/** What a choice of the drawer is asked with: its codes, or `all` where "全部" is chosen. */
export function asked<T>(codes: unknown, all: T) {
  return String(codes) === '-1' ? all : codes
}

/**
 * A report: a list with a period, an order, date headings and bills behind its rows. A derived page
 * names its `pageId` and its own conditions; the opener's parameters go before both.
 */
export class ReportBase<T extends object = Row> extends FreshList<T> {
  override reportparam: Row = { orders: '', parid: 0, pagetype: 'erp', pagerow: 20, pagenumber: 0, searchtype: '' }
  /** The report's id on the server. */
  pageId = ''
  billType = 0
  /** How many rows the query has, shown or not. */
  rowCount = 0
  sortFields: string[] = []
  /** The direction of all sort fields: "desc" or "asc". */
  sortFlags = 'desc'
  /** Headings that sort, by the names that `onSortChange` takes. Where there are any, the order is theirs. */
  sorts: Record<string, SortColumn> = {}
  /** What the first tap on a heading asks for; the next one turns it round. */
  readonly firstSort: Direction = 'desc'
  /** With grouping on, the first row of each group carries the flag that `groupFlags` names. */
  groupEnable = false
  groupField = 'billdate'
  groupFlags = '_isGroupFirst'
  /** The default period, by its key in `DateRangePresets`. */
  dateRangeType: string | number = 2
  /** The conditions that hold the period on display. */
  periodFields: [begin: string, end: string] = ['begindate', 'enddate']
  /** Asks by the days of writing as well, which are then those of the period. */
  readonly bothDates: boolean = false
  /**
   * Choices in the drawer that wait for its "确认", when `takeFilter` makes conditions of them. All
   * others are conditions as soon as they are tapped, and go with the next query, whatever starts it.
   */
  filter: Row = {}
  /** "重置" puts back the default conditions only, and leaves the period and what the opener gave. */
  readonly resetKeepsRest: boolean = false
  /** The totals stand there without rows, too. */
  readonly emptyTotals: boolean = false
  /** Leaving the drawer by its side or by the back key counts as "确认". */
  readonly closeConfirms: boolean = false
  readonly printing = new ReportPrinting(this as ListPageBase)

  get hasMultipleStock(): boolean {
    return Boolean(config.getErpCfg().HasMultipleStock)
  }

  /** Goods are delivered and received by bills of their own. */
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
    // The printers are found by the time somebody prints.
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
    // The drawer shows what the opener chose: "确认" keeps it.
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

  /** Which way a column sorts the rows just now, if it does. */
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
    for (const [field, codes] of Object.entries(this.filter)) this.conditionparam[field] = asked(codes, '')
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

  /** A group that goes on from the page before gets no second heading. */
  private markGroups(rows: T[], sent: ListQuery) {
    let before = sent.reportparam.pagenumber === 0 ? undefined : this.datasource.at(-1)
    for (const row of rows) {
      const first = !before || this.getItemGroupKey(row) !== this.getItemGroupKey(before)
      Object.assign(row, { [this.groupFlags]: first })
      before = row
    }
  }

  /** Rows of one day belong together, whatever their time. */
  getItemGroupKey(row: T): unknown {
    const value: unknown = (row as Row)[this.groupField]
    return dateFields.has(this.groupField) ? date(value, 'yyyy-MM-dd') : value
  }

  // Bills

  openBillById(viewname: string, billid: number | string) {
    this.openView(viewname, { billid, backFrom: true })
  }

  /** What a tap on a row does: nothing where it is about no bill, or one that the operator may not see. */
  billAction(billtype: number | string): '查看' | '' {
    return billKind(billtype)?.page && this.hasViewPower(billtype) ? '查看' : ''
  }

  openBillByBillTypeAndId(billtype: number | string, billid: number | string) {
    const viewname = billKind(billtype)?.page
    if (viewname) this.openBillById(viewname, billid)
  }

  /** The new bill takes the report's place: going back from it does not lead here. */
  addNewBill(billtype: number | string) {
    const viewname = billKind(billtype)?.page
    if (viewname) this.replaceView(viewname)
  }

  // Small help for the views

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
