import type { Row } from '@/base/BasePage'
import { mixinBarOptions, parseBarData, themeOptions } from '@/components/charts/chartOptions'
import { earliestFirst } from '@/components/charts/chartRows'
import { lockOrientation } from '@/platform/orientation'
import type { PageQuery } from '@/platform/pages'
import { getSystemInfo } from '@/platform/system'
import { figures, written } from '../../report/datastatistics/figures'
import { ReportBase } from '../../report/ReportBase'

/** Header and rows of the table keep clear of what stands above them, in pixels. */
const ABOVE = 70

/** The last six months of a statistic across the screen, drawn and as a table. */
export class ChartTable extends ReportBase {
  override title = '经营利润'
  override pageId = 'kavrens_analysis_statistics_list'
  override dateRangeType = 'lastSixMonths'
  override conditionparam: Row = { datetype: 1 }
  /** The chart (0) or the table (1). */
  current = 0
  /** Nothing is drawn while the phone still stands upright. */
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

  /** Looking at a chart larger is no visit of its own. */
  override onShow() {}

  override onUnload() {
    super.onUnload()
    lockOrientation('portrait-primary')
  }

  override onResize() {
    const { windowWidth, windowHeight } = getSystemInfo()
    this.height = Math.min(windowWidth, windowHeight) - ABOVE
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

  /** Whose bills are counted is clear from the title. */
  private get lines() {
    return this.figures.map(([name, field]) => ({ name: name.replace(/..(?=笔数)/, ''), field }))
  }

  get legend() {
    return this.lines.map(({ name }, index) => ({ name, color: themeOptions.color[index] }))
  }

  get options() {
    const rows = earliestFirst(this.datasource)
    return mixinBarOptions({
      xAxis: [{ data: parseBarData(rows, 'date', 'date').categorys }],
      series: this.lines.map(({ name, field }) => ({ name, data: parseBarData(rows, field, 'date').values, written: figure => written(field, figure) })),
    })
  }
}
