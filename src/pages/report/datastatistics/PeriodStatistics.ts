import type { Row } from '@/base/BasePage'
import { DateRangePresets } from '@/core/DateRangePresets'
import { date } from '@/core/formatter'
import { firstPage } from '@/services/paging'
import { ReportBase } from '../ReportBase'
import { figures } from './figures'

export interface Days { begindate: string, enddate: string }

const DAYS = 0
const MONTHS = 1

/** A few figures for each day or month of a period. The single statistics stand in `statistics.ts`. */
export abstract class PeriodStatistics extends ReportBase {
  override reportparam: Row = firstPage({ pagerow: 12 })
  /** The place of the statistic in the list `figures`. The chart gets it, too. */
  abstract readonly viewindex: number
  /** Signs between the figures, such as minus and equals. */
  readonly signs: readonly string[] = []
  /** Names what a tap on a day or month opens. */
  readonly detailText: string = '明细'
  /** The periods with which the tabs of days and months begin. Without them both tabs keep the period on display. */
  readonly periods?: readonly (string | number)[] = ['monthToDate', 'thisYear']
  /** Days and grouping that the opener passes override those of the tab. */
  readonly openerWins: boolean = false
  /** The operator can't choose a period. */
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

  /** The day or month of a row. Some reports leave out the year ("12-25"), which then follows from the period. */
  labelOf({ date: label }: Row): string {
    return /^\d\d-\d\d$/.test(label) ? this.withYear(label) : label
  }

  /** The first and the last day of a row. The row of a month is labelled "2026-12". */
  daysOf(row: Row): Days {
    const label = this.labelOf(row)
    if (/^\d{4}-\d\d$/.test(label)) {
      const { begindate, enddate } = DateRangePresets.getDateRange('currentMonth', new Date(`${label}-01T00:00`))
      return { begindate, enddate }
    }
    const day = date(row.billdate || label, 'yyyy-MM-dd')
    return { begindate: day, enddate: day }
  }

  private withYear(monthAndDay: string): string {
    const { enddate } = this.conditionparam
    const year = Number(enddate.slice(0, 4))
    return `${monthAndDay > enddate.slice(5) ? year - 1 : year}-${monthAndDay}`
  }

  openChart() {
    this.openView('table', { datasource: this.datasource, viewindex: this.viewindex, title: this.title })
  }
}
