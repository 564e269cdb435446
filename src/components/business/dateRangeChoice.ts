import type { DateRange } from '@/base/PageControls'
import { getDateRange } from '@/core/DateRangePresets'
import { MIN_DAY, maxDay, textOf, yearsOf } from './days'

export interface DateRangeOptions {
  /** Keys of the presets on offer, joined with ",". */
  ranges?: string
  showRanges?: boolean
  /** The day that the wheels turn first. */
  current?: keyof DateRange
  /** "yyyy-MM-dd"; an empty one is open. */
  start?: unknown
  end?: unknown
  /** The wheels go from the year of this day to that of `max`; both also stand for an open end. */
  min?: string
  max?: string
  /** The preset that an opening without any day starts from. */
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
  return { start: textOf(start), end: textOf(end) }
}

/** A range of days being chosen, from opening the picker to "确定". */
export class DateRangeChoice {
  days: DateRange
  current: keyof DateRange
  /** Place of the preset tapped last; none at first. */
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
    const given = { start: textOf(start), end: textOf(end) }
    this.days = given.start || given.end ? { start: given.start || min, end: given.end || max } : daysOf(defaultRange)
    this.current = current
    this.presets = showRanges ? ranges.split(',').filter(key => labels[key]).map(value => ({ text: labels[value]!, value })) : []

    // A page may come with older days: the wheels reach them too, or they would change them.
    this.years = yearsOf(min, max, this.days.start, this.days.end)
  }

  choosePreset(key: string) {
    this.days = daysOf(key)
  }
}
