import type { PageQuery } from '@/platform/pages'
import { BasePage, type Row } from './BasePage'
import { type ListOwner, type ListQuery, type ListReply, ListStore } from './ListStore'

const seenAnyway = new Set(['keywords', 'begindate', 'enddate'])

/** Nothing means all, like the code of "全部". */
const codeOf = (condition: unknown) => String(condition ?? '') || '-1'

/** The conditions leave out rows that the default ones give. Search and period don't count: they can be seen anyway. */
export const narrows = (conditions: Row, defaults: Row) =>
  Object.entries(defaults).some(([field, value]) => !seenAnyway.has(field) && codeOf(conditions[field]) !== codeOf(value))

/**
 * A page, or a section of one, with a list that the server gives page by page. `x-list` draws it.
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
  /** Pulling the list down asks for it anew. */
  pullDownRefresh = false
  readonly liststore = new ListStore<T>(this)

  /** What the footer tells: more rows can be had, some are on their way, or these are all. */
  get loadingstatus(): 'more' | 'loading' | 'noMore' {
    if (!this.liststore.hasMore) return 'noMore'
    return this.liststore.loading ? 'loading' : 'more'
  }

  /** The server has no rows for this query. A list that is loading, failed or was never asked for is not empty. */
  get empty(): boolean {
    return this.liststore.state === 'loaded' && this.datasource.length === 0
  }

  /** Rows are missing because of the drawer. */
  get filtered(): boolean {
    return narrows(this.liststore.conditions, this.getDefaultConditionParam())
  }

  /** What the operator does first where there are no rows yet. */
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

  /** The first query, and a plain repetition of the last one. */
  reload() {
    this.restart()
  }

  /** A query that the operator asked for: a search, a filter, a pull on the list. */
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

  /** The conditions that clearing the drawer puts in place, whole. */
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
