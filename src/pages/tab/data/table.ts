import type { Row } from '@/base/BasePage'
import { mixinBarOptions, parseBarData, themeOptions } from '@/components/charts/chartOptions'
import { earliestFirst } from '@/components/charts/chartRows'
import { lockOrientation } from '@/platform/orientation'
import type { PageQuery } from '@/platform/pages'
import { getSystemInfo } from '@/platform/system'
import { figures, written } from '../../report/datastatistics/figures'
import { ReportBase } from '../../report/ReportBase'

/** The height of the title bar above the table, in pixels. */
const TITLE_HEIGHT = 70

/** The last six months of a statistic on a screen turned sideways, as a chart and as a table. */
export class ChartTable extends ReportBase {
  override title = '经营利润'
  override pageId = 'kavrens_analysis_statistics_list'
  override dateRangeType = 'lastSixMonths'
  override conditionparam: Row = { datetype: 1 }
  /** Which view shows: the chart (0) or the table (1). */
  current = 0
  /** The screen has been turned. Nothing is drawn before. */
  turned = false
  height = 0

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.title = this._request_params.title ?? this.title
    this.after(200, () => {
      lockOrientation('landscape-primary')
      this.onResize()
      this.turned = true
    })
  }

  /** Enlarging a chart doesn't count as a visit to another page. */
  override onShow() {}

  override onUnload() {
    super.onUnload()
    lockOrientation('portrait-primary')
  }

  override onResize() {
    const { windowWidth, windowHeight } = getSystemInfo()
    this.height = Math.min(windowWidth, windowHeight) - TITLE_HEIGHT
  }

  private get figures(): [name: string, field: string][] {
    return Object.entries(figures[Number(this._request_params.viewindex)] ?? {})
  }

  get columns(): string[] {
    return this.figures.length ? ['时间', ...this.figures.map(([name]) => name)] : []
  }

  get cells(): Row[] {
    return this.datasource.map(row => ({ date: row.date as string, ...Object.fromEntries(this.figures.map(([, field]) => [field, written(field, row[field])])) }))
  }

  /** The lines of the chart. "销售笔数" becomes "笔数" here: the title says whose bills are counted. */
  private get lines() {
    return this.figures.map(([name, field]) => ({ name: name.replace(/..(?=笔数)/, ''), field }))
  }

  get legend() {
    return this.lines.map(({ name }, index) => ({ name, color: themeOptions.color[index] }))
  }

  get options() {
    const rows = earliestFirst(this.datasource.map((row): Row => ({ ...row, date: row.date ?? '' })))
    return mixinBarOptions({
      xAxis: [{ data: parseBarData(rows, 'date', 'date').categorys }],
      series: this.lines.map(({ name, field }) => ({ name, data: parseBarData(rows, field, 'date').values, written: figure => written(field, figure) })),
    })
  }
}
