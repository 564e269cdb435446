import type { Row } from '@/base/BasePage'
import { mixinBarOptions, parseBarData, themeOptions } from '@/components/charts/chartOptions'
import { lockOrientation } from '@/platform/orientation'
import type { PageQuery } from '@/platform/pages'
import { getSystemInfo } from '@/platform/system'
import { ReportBase } from '../../report/ReportBase'

type Line = [name: string, field: string, column?: string]

/** What each statistic is drawn of, by the number with which it is opened. Some columns say more than their line. */
const charts: Line[][] = [
  [['笔数', 'salecount', '销售笔数'], ['金额', 'totalmoney'], ['毛利', 'wstotal']],
  [['收款', 'sktotal'], ['付款', 'fktotal'], ['未收款', 'wstotal']],
  [['笔数', 'buycount', '采购笔数'], ['金额', 'totalmoney'], ['已付', 'yftotal']],
  [['出库数', 'outcount'], ['入库数', 'incount']],
  [['销售毛利', 'saleprofit'], ['其他支出', 'feemoney'], ['净利润', 'margin']],
  [['收入', 'salemoney'], ['成本', 'costmoney'], ['毛利', 'profit']],
]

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

  get lines(): Line[] {
    return charts[Number(this._request_params.viewindex)] ?? []
  }

  get columns(): string[] {
    return this.lines.length ? ['时间', ...this.lines.map(([name, , column = name]) => column)] : []
  }

  get legend() {
    return this.lines.map(([name], index) => ({ name, color: themeOptions.color[index] }))
  }

  get options() {
    // The service may begin with the latest.
    const rows = [...this.datasource].sort((one, other) => one.date < other.date ? -1 : 1)
    return mixinBarOptions({
      xAxis: [{ data: parseBarData(rows, 'date', 'date').categorys }],
      series: this.lines.map(([name, field]) => ({ type: 'line' as const, name, data: parseBarData(rows, field, 'date').values })),
    })
  }
}
