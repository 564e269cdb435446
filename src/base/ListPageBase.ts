import type { PageQuery } from '@/platform/pages'
import { BasePage, type Row } from './BasePage'
import { type ListOwner, type ListQuery, type ListReply, ListStore } from './ListStore'

const shownOnPage = new Set(['keywords', 'begindate', 'enddate'])

/** An empty condition means all, like the code -1 of "全部". */
const codeOf = (condition: unknown) => String(condition ?? '') || '-1'

/** Where nothing is chosen, an id may be empty or 0. */
const isNoId = (condition: unknown, value: unknown) => condition === 0 && value === ''

/** Whether the filter drawer leaves out rows. Search and period don't count, as the page itself shows them. */
export const narrows = (conditions: Row, defaults: Row) => Object.entries(defaults).some(([field, value]) =>
  !shownOnPage.has(field) && !isNoId(conditions[field], value) && codeOf(conditions[field]) !== codeOf(value))

/**
 * A page, or a section of one, with a list that the server sends page by page. `x-list` draws it.
 * A derived page names its `target` and fills the two query records, in its fields or in `getParam`.
 */
export class ListPageBase<T extends object = Row> extends BasePage implements ListOwner<T> {
  /** The server's list method. */
  target = 'qx.erp.bll.report.reportmanager.getdatalist'
  /** The rows shown. */
  datasource: T[] = []
  /** Totals over all rows of the query. */
  summary: Row = {}
  conditionparam: Row = {}
  reportparam: Row = {}
  /** The filter drawer is open. */
  drawerShow = false
  /** Pulling the list down loads it again. */
  pullDownRefresh = false
  readonly liststore = new ListStore<T>(this)

  /** For the footer: more rows can be loaded, some are being loaded, or all are there. */
  get loadingstatus(): 'more' | 'loading' | 'noMore' {
    if (!this.liststore.hasMore) return 'noMore'
    return this.liststore.loading ? 'loading' : 'more'
  }

  /** The server has no rows for this query. A list that is loading, failed or was never asked for is not empty. */
  get empty(): boolean {
    return this.liststore.state === 'loaded' && this.datasource.length === 0
  }

  /** The filter drawer leaves out rows. */
  get filtered(): boolean {
    return narrows(this.liststore.conditions, this.getDefaultConditionParam())
  }

  /** A button that an empty list offers, such as adding the first record. */
  get firstStep(): { text: string, take: () => void } | undefined {
    return undefined
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.getParam()
    this.reload()
  }

  override onUnload() {
    super.onUnload()
    this.cancelRequest()
  }

  /** Completes the query records before the first query. */
  getParam() {}

  dataHandler(reply: ListReply<T>, _sent: ListQuery): ListReply<T> {
    if (reply.sumdatasource) this.summary = reply.sumdatasource
    return reply
  }

  onQueryResult(_reply: ListReply<T>, _sent: ListQuery) {}

  /** Runs the first query, or repeats the last one. */
  reload() {
    this.restart()
  }

  /** Runs a query that the operator asked for: a search, a filter, a pull on the list. */
  doQuery() {
    this.restart()
  }

  clearSearch() {
    for (const field of ['searchkey', 'keywords']) {
      if (field in this.conditionparam) this.conditionparam[field] = ''
    }
    this.doQuery()
  }

  loadMore() {
    this.liststore.loadMore()
  }

  cancelRequest() {
    this.liststore.cancel()
  }

  onPullDownRefresh() {
    this.doQuery()
  }

  onReachBottom() {
    if (this.loadingstatus === 'more') this.loadMore()
  }

  // The filter drawer

  /** All conditions as they are when the drawer is cleared. */
  getDefaultConditionParam(): Row {
    return {}
  }

  openDrawer() {
    this.drawerShow = true
  }

  close() {
    this.drawerShow = false
  }

  onFilterConfirm() {
    this.close()
    this.doQuery()
  }

  onFilterClear() {
    this.conditionparam = this.getDefaultConditionParam()
    this.onFilterConfirm()
  }

  private restart() {
    this.datasource = []
    this.liststore.reload({ conditionparam: this.conditionparam, reportparam: this.reportparam })
  }
}
