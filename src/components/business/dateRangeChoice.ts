import type { DateRange } from '@/base/PageControls'
import { getDateRange } from '@/core/DateRangePresets'
import { dayText, maxDay, MIN_DAY, yearsOf } from './days'

export interface DateRangeOptions {
  /** Keys of the presets on offer, joined with ",". */
  ranges?: string
  showRanges?: boolean
  /** Whether the wheels first show the start or the end. */
  current?: keyof DateRange
  /** The days to begin with. If only one of `start` and `end` is empty, `min` or `max` takes its place. */
  start?: unknown
  end?: unknown
  /** The wheels offer the years from this day to `max`. */
  min?: string
  max?: string
  /** Key of the preset that is used where both `start` and `end` are empty. */
  defaultRange?: string
}

const labels: Record<string, string> = {
  '-1': '昨日',
  '0': '今日',
  'week': '本周',
  'week-1': '上周',
  'month': '本月',
  'month-1': '上月',
  '3month': '近三月',
  'quarter': '本季',
  'year': '本年',
}
const allRanges = '-1,0,week,week-1,month,month-1,3month,quarter,year'

function daysOf(preset: string): DateRange {
  const { start, end } = getDateRange(preset)
  return { start: dayText(start), end: dayText(end) }
}

/** The range of days that is being chosen, from opening the picker to "确定". */
export class DateRangeChoice {
  days: DateRange
  current: keyof DateRange
  /** Index of the preset that was tapped last, -1 before any was. */
  preset = -1
  readonly presets: { text: string, value: string }[]
  readonly years: number[]

  constructor(options: DateRangeOptions = {}) {
    const today = new Date()
    const { ranges, showRanges, current, start, end, min, max, defaultRange } = {
      ranges: allRanges,
      showRanges: true,
      current: 'start' as const,
      start: today,
      end: today,
      min: MIN_DAY,
      max: maxDay(),
      defaultRange: 'week',
      ...options,
    }
    const given = { start: dayText(start), end: dayText(end) }
    this.days = given.start || given.end ? { start: given.start || min, end: given.end || max } : daysOf(defaultRange)
    this.current = current
    this.presets = showRanges ? ranges.split(',').filter(key => labels[key]).map(value => ({ text: labels[value]!, value })) : []

    // A page may pass days before `min` or after `max`. Wheels without their years would show, and return, other days.
    this.years = yearsOf(min, max, this.days.start, this.days.end)
  }

  choosePreset(key: string) {
    this.days = daysOf(key)
  }
}
