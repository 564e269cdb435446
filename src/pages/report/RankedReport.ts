import type { Row } from '@/base/BasePage'
import { WholeList } from '@/base/WholeList'
import type { PageQuery } from '@/platform/pages'
import { analyzeService, type ReportQuery } from '@/services/analyzeService'
import { firstPage } from '@/services/paging'
import { type Direction, ReportBase } from './ReportBase'

/** A figure by which the rows are ranked. */
export interface Measure {
  text: string
  /** The server's name of the figure. */
  field: string
}

/**
 * A report with two views, a ranking and a list. The ranking is asked for with `param`, a query record of
 * its own: search and filter narrow the list alone. `RankedScreen.vue` draws both.
 */
export abstract class RankedReport extends ReportBase {
  /** The figures that the operator can choose for the ranking. Without any, only the list is shown. */
  abstract readonly measures: readonly Measure[]
  /** The index of the chosen figure. */
  dataTabIndex = 0
  /** True while the ranking is on display, false for the list. */
  listType = true
  sortR: Direction = 'desc'
  /** Totals show below a ranking without rows, too. */
  readonly emptyRankTotals: boolean = true
  /** The ranking keeps the period with which the page was opened, whatever is chosen for the list. */
  readonly rankingKeepsPeriod: boolean = false
  param: ReportQuery = {
    reportparam: firstPage(),
    conditionparam: { pageid: '' },
  }

  readonly ranking = new WholeList<Row>(() => this.latest('ranking', analyzeService.getGoodanalyzeData<Row>(this.param)))

  get ranked(): boolean {
    return this.measures.length > 0 && this.listType
  }

  get measure(): Measure {
    return this.measures[this.dataTabIndex]!
  }

  /** The figure that a full bar stands for. */
  get rankTotal(): unknown {
    return this.ranking.summary[this.measure.field]
  }

  /** The length of a row's bar in percent. A figure below 0 has no bar: divided by a total below 0 it would look like a share. */
  rankShare(row: Row, total = this.rankTotal): number {
    return row[this.measure.field] < 0 ? 0 : this.getPercent(row[this.measure.field], total as number | string | undefined)
  }

  /** The days of the ranking, if they differ from the period that the page shows. */
  get rankDays(): string {
    const days = ({ [this.periodFields[0]]: begin, [this.periodFields[1]]: end }: Row) => `${begin} ~ ${end}`
    const own = days(this.param.conditionparam)
    return own === days(this.conditionparam) ? '' : own
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.requestData()
  }

  protected override refresh() {
    if (this.liststore.outdated) this.requestData()
    super.refresh()
  }

  override getParam() {
    super.getParam()
    this.param.conditionparam = { pageid: this.pageId, ...this.period }
  }

  private get period(): Row {
    return Object.fromEntries(this.periodFields.map(field => [field, this.conditionparam[field]]))
  }

  /** Asks for the ranking. The rows on display go at once, as they belong to another period or order. */
  requestData() {
    if (!this.measures.length) return
    this.ranking.clear()
    void this.ranking.load()
  }

  changeList() {
    this.listType = !this.listType
  }

  /** The button that sorts the ranking has the name "sortR". All others sort the list. */
  override onSortChange(name: string) {
    if (name !== 'sortR') return super.onSortChange(name)
    this.sortR = this.sortR === 'desc' ? 'asc' : 'desc'
    this.rank()
  }

  clickDataTab(index: number) {
    this.dataTabIndex = index
    this.rank()
  }

  /** The order by the chosen figure. The first query leaves the order to the server, unless the page asks for this one from the start. */
  get rankOrder(): string {
    return `${this.measure.field} ${this.sortR}`
  }

  private rank() {
    this.param.reportparam.orders = this.rankOrder
    this.requestData()
  }

  override onPeriodChosen() {
    super.onPeriodChosen()
    if (this.rankingKeepsPeriod) return
    Object.assign(this.param.conditionparam, this.period)
    this.requestData()
  }
}
