import { sumOf } from '@/core/decimals'
import { mixinDeep } from '@/core/mixinDeep'

interface ChartItem {
  value: unknown
  name?: string
}

export interface ChartSeries {
  type?: 'line' | 'pie'
  name?: string
  data?: ChartItem[]
  /** Of a line: it is bent, never above or below its figures. */
  smooth?: boolean
  /** Of a line: its figures stand at its points, where they have the room. */
  label?: { show: boolean, color: string }
  /** Of a line: what lies below it is filled. */
  areaStyle?: { opacity: number }
  /** Of a pie, as shares of the chart. */
  center?: [left: string, top: string]
  /** Of a pie: the hole and the whole, as shares of the chart's height. */
  radius?: [inner: number, outer: number]
}

/** What a chart host draws. Series i, or slice i of a pie, takes entry i of `color`. */
export interface ChartOption {
  color?: string[]
  /** Without a `boundaryGap` the first and the last point stand at the edges. */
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

const pieOptions: ChartOption = {
  ...themePieOptions,
  series: [{ type: 'pie', center: ['50%', '50%'], radius: [0, 75] }],
}

/** Figures over an axis. All of them are lines so far. */
const barOptions: ChartOption = {
  ...themeOptions,
  xAxis: [{ boundaryGap: true }],
  series: [{ type: 'line' }],
}

type ReportRow = Readonly<Record<string, unknown>>

/** The slices of a pie, each with the row behind it; with `sum` also with the total of all. */
export function parsePieData<T extends object>(rows: readonly T[], valueKey: keyof T, nameKey: keyof T, sum = false) {
  const count = sum ? sumOf(rows, valueKey) : 0
  return rows.map(row => ({ value: row[valueKey] as number, name: row[nameKey] as string, count, row }))
}

/** The labels of an axis and the figures of one series over it, each with the row behind it. */
export function parseBarData<T extends object = ReportRow>(rows: readonly T[], valueKey: keyof T, categoryKey: keyof T) {
  const itemsOf = (key: keyof T) => rows.map(row => ({ value: row[key] as string | number, row }))
  return { categorys: itemsOf(categoryKey), values: itemsOf(valueKey) }
}

/** Lists are merged place by place: the first series keeps what it doesn't set itself. */
export const mixinPieOptions = (option: ChartOption): ChartOption => mixinDeep({}, pieOptions, option)

export const mixinBarOptions = (option: ChartOption): ChartOption => mixinDeep({}, barOptions, option)
