import { sumOf } from '@/core/decimals'

interface ChartItem {
  value: unknown
  name?: string
}

export interface ChartSeries {
  /** Left out, the series is a line. */
  type?: 'pie'
  name?: string
  data?: ChartItem[]
  /** Writes a figure as it is shown; left out, figures show as they come. */
  written?: (figure: unknown) => string
  /** For a line: it is curved, but never runs above or below its figures. */
  smooth?: boolean
  /** For a line: the figures are written at its points, where there is room. */
  label?: { color: string }
  /** For a line: the area below it is filled. */
  areaStyle?: { opacity: number }
  /** For a pie: its centre, measured from the chart's upper left corner. */
  center?: [left: string, top: string]
  /** For a pie: how wide the hole and the whole circle are, in percent of the chart's height. */
  radius?: [inner: number, outer: number]
}

/** What `x-chart-host` draws. Series i, or slice i of a pie, has the colour `color[i]`. */
export interface ChartOption {
  color?: string[]
  /** With `boundaryGap` false the first and the last point stand at the edges. */
  xAxis?: { boundaryGap?: boolean, data?: ChartItem[] }[]
  series?: ChartSeries[]
}

export const themeOptions = {
  color: [
    '#2ec7c9', '#5ab1ef', '#6a86d9', '#a376c9', '#b6a2de', '#d96d9f', '#f981b9', '#dd6571', '#ff6c6c', '#ff8159',
    '#f8997b', '#f4ae66', '#f5bd5e', '#f5994e', '#fadb4d', '#cce75e', '#9ce76f', '#50c450', '#3caf8b', '#37bca8',
  ],
}

export const themePieOptions = {
  color: ['#79CACE', '#FECC44', '#F9AE21', '#F06642', '#5FA5EB', '#60BA8C'],
}

type ReportRow = Readonly<Record<string, unknown>>

/** The slices of a pie, each with the row behind it and, if `sum` is set, the total of all rows. */
export function parsePieData<T extends object>(rows: readonly T[], valueKey: keyof T, nameKey: keyof T, sum = false) {
  const count = sum ? sumOf(rows, valueKey) : 0
  return rows.map(row => ({ value: row[valueKey] as number, name: row[nameKey] as string, count, row }))
}

/** The labels of an axis and the figures of one series over it, each with the row behind it. */
export function parseBarData<T extends object = ReportRow>(rows: readonly T[], valueKey: keyof T, categoryKey: keyof T) {
  const itemsOf = (key: keyof T) => rows.map(row => ({ value: row[key] as string | number, row }))
  return { categorys: itemsOf(categoryKey), values: itemsOf(valueKey) }
}

/** A pie is a full circle in the middle of the chart, unless the options say otherwise. */
export const mixinPieOptions = ({ series = [], ...option }: ChartOption): ChartOption => ({
  ...themePieOptions,
  ...option,
  series: series.map(pie => ({ type: 'pie', center: ['50%', '50%'], radius: [0, 75], ...pie })),
})

/** The options of a chart with lines over an axis. */
export const mixinBarOptions = (option: ChartOption): ChartOption => ({ ...themeOptions, ...option })
