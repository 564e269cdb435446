import type { Row } from '@/base/BasePage'
import { DateRangePresets } from '@/core/DateRangePresets'
import { date } from '@/core/formatter'
import { firstPage } from '@/services/paging'
import { ReportBase } from '../ReportBase'
import { figures } from './figures'

export interface Days { begindate: string, enddate: string }

const DAYS = 0
const MONTHS = 1

/** What each day or month of a period came to. The statistics themselves stand in `statistics.ts`. */
export abstract class PeriodStatistics extends ReportBase {
  override reportparam: Row = firstPage({ pagerow: 12 })
  /** The number of its `figures`, also for the chart. */
  abstract readonly viewindex: number
  /** What stands between the figures. */
  readonly signs: readonly string[] = []
  /** What a tap on a day or month shows. */
  readonly detailText: string = '明细'
  /** The period with which each tab begins. Without them both share the one on display. */
  readonly periods?: readonly (string | number)[] = ['monthToDate', 'thisYear']
  /** An opener's own days and grouping go before those of the tab. */
  readonly openerWins: boolean = false
  /** No other days can be chosen. */
  readonly timeless: boolean = false
  tabCheckedIndex = DAYS

  get figures(): Record<string, string> {
    return figures[this.viewindex]!
  }

  abstract openDetail(days: Days): void

  override getParam() {
    const tab = Number(this._request_params.type) === MONTHS ? MONTHS : DAYS
    this.turnTo(tab)
    super.getParam()
    if (!this.openerWins) this.turnTo(tab)
  }

  private turnTo(tab: number) {
    this.tabCheckedIndex = tab
    this.conditionparam.datetype = tab
    if (this.periods) this.takePeriod(this.periods[tab]!)
  }

  protected takePeriod(preset: string | number) {
    this.dateRangeType = preset
    Object.assign(this.conditionparam, { begindate: this.defaultBeginDate, enddate: this.defaultEndDate })
  }

  tabClick(tab: number) {
    this.turnTo(tab)
    this.doQuery()
  }

  onDetailClick(row: Row) {
    this.openDetail(this.daysOf(row))
  }

  /** Of a day some reports say "12-25" only, and leave the year to the period. */
  labelOf({ date: label }: Row): string {
    return /^\d\d-\d\d$/.test(label) ? this.lastOn(label) : label
  }

  /** A row says "2026-12" of a month. */
  daysOf(row: Row): Days {
    const label = this.labelOf(row)
    if (/^\d{4}-\d\d$/.test(label)) {
      const { begindate, enddate } = DateRangePresets.getDateRange('currentMonth', new Date(`${label}-01T00:00`))
      return { begindate, enddate }
    }
    const day = date(row.billdate || label, 'yyyy-MM-dd')
    return { begindate: day, enddate: day }
  }

  private lastOn(monthAndDay: string): string {
    const { enddate } = this.conditionparam
    const year = Number(enddate.slice(0, 4))
    return `${monthAndDay > enddate.slice(5) ? year - 1 : year}-${monthAndDay}`
  }

  openChart() {
    this.openView('table', { datasource: this.datasource, viewindex: this.viewindex, title: this.title })
  }
}
