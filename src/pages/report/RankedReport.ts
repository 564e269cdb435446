import type { Row } from '@/base/BasePage'
import { WholeList } from '@/base/WholeList'
import type { PageQuery } from '@/platform/pages'
import { analyzeService, type ReportQuery } from '@/services/analyzeService'
import { firstPage } from '@/services/paging'
import { type Direction, ReportBase } from './ReportBase'

/** A figure by which the rows are ranked. */
export interface Measure {
  text: string
  /** The server's name of it. */
  field: string
}

/**
 * A report in two views: a ranking, which is asked for with a record of its own, beside the list.
 * Search and filter narrow the list alone. `RankedScreen.vue` draws both.
 */
export abstract class RankedReport extends ReportBase {
  /** Where there is none, only the list is shown. */
  abstract readonly measures: readonly Measure[]
  /** The one of them that counts. */
  dataTabIndex = 0
  /** The ranking is on display, not the list. */
  listType = true
  sortR: Direction = 'desc'
  /** The totals of a ranking stand there without rows, too. */
  readonly emptyRankTotals: boolean = true
  /** The ranking is always that of the period with which the page was opened. */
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

  /** What makes a full bar. */
  get rankTotal(): unknown {
    return this.ranking.summary[this.measure.field]
  }

  /** What is below 0 has no bar: of a total below 0 it would look like a share. */
  rankShare(row: Row, total = this.rankTotal): number {
    return row[this.measure.field] < 0 ? 0 : this.getPercent(row[this.measure.field], total as number | string | undefined)
  }

  /** The days of the ranking, where they are not those that the page shows. */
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

  /** Each time for something else: rows of another period or order never stand under this one. */
  requestData() {
    if (!this.measures.length) return
    this.ranking.clear()
    void this.ranking.load()
  }

  changeList() {
    this.listType = !this.listType
  }

  /** The arrows above the ranking go by the name "sortR". */
  override onSortChange(name: string) {
    if (name !== 'sortR') return super.onSortChange(name)
    this.sortR = this.sortR === 'desc' ? 'asc' : 'desc'
    this.rank()
  }

  clickDataTab(index: number) {
    this.dataTabIndex = index
    this.rank()
  }

  /** Until somebody has chosen an order it is the server's, unless the page asks for this one from the start. */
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
