import type { DateRange } from '@/base/BasePage'
import { date } from '@/core/formatter'
import { getDateRange } from '@/core/utils'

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

/** The first one has no name and is none: it is current until another one is tapped. */
const labels: Record<string, string> = {
  'null': '',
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
const allRanges = 'null,-1,0,week,week-1,month,month-1,3month,quarter,year'

const textOf = (day: unknown) => date(day, 'yyyy-MM-dd')
const yearOf = (day: string) => Number(day.slice(0, 4))

function daysOf(preset: string): DateRange {
  const { start, end } = getDateRange(preset)
  return { start: textOf(start), end: textOf(end) }
}

/** A range of days being chosen, from opening the picker to "确定". */
export class DateRangeChoice {
  days: DateRange
  current: keyof DateRange
  /** Place of the preset tapped last. */
  preset = 0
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
      min: '2010-01-01',
      max: textOf(new Date(today.getFullYear() + 2, today.getMonth(), today.getDate())),
      defaultRange: 'week',
      ...options,
    }
    const given = { start: textOf(start), end: textOf(end) }
    this.days = given.start || given.end ? { start: given.start || min, end: given.end || max } : daysOf(defaultRange)
    this.current = current
    this.presets = showRanges ? ranges.split(',').filter(Boolean).map(value => ({ text: labels[value] ?? '', value })) : []

    // A page may come with older days: the wheels reach them too, or they would change them.
    const years = [min, max, this.days.start, this.days.end].map(yearOf)
    const first = Math.min(...years)
    this.years = Array.from({ length: Math.max(...years) - first + 1 }, (_, index) => first + index)
  }

  choosePreset(key: string) {
    this.days = daysOf(key)
  }

  /** Year, month and day of the day being edited. */
  get wheels(): number[] {
    return this.days[this.current].split('-').map(Number)
  }

  /** A day that the month lacks carries over into the next one. */
  turn([year = 0, month = 1, day = 1]: number[]) {
    this.days = { ...this.days, [this.current]: textOf(new Date(year, month - 1, day)) }
  }
}
