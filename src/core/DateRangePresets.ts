import { getDateRange } from './dateRange'
import { date } from './formatter'

/** A period as list queries take it, each day as "yyyy-MM-dd". */
interface TextRange {
  begindate: string
  enddate: string
  beginmodifydate: string
  endmodifydate: string
}

/** The numbered periods of the reports, in days back from today. */
const daysBack = new Map<unknown, number>([[1, 0], [2, 7], [3, 30], [4, 90], [5, 365]])

/** Periods that the date picker knows too, under its own keys. */
const pickerKeys = new Map<unknown, string>([
  ['yesterday', '-1'],
  ['today', '0'],
  ['thisWeek', 'week'],
  ['lastWeek', 'week-1'],
  ['lastMonth', 'month-1'],
  ['lastThreeMonths', '3month'],
  ['monthToDate', 'month'],
  ['thisQuarter', 'quarter'],
  ['thisYear', 'year'],
])

function daysOf(key: string | number, given: Date): [Date, Date] {
  const today = new Date()
  const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()]

  const back = daysBack.get(key)
  if (back !== undefined) return [new Date(year, month, day - back), today]

  const pickerKey = pickerKeys.get(key)
  if (pickerKey) {
    const { start, end } = getDateRange(pickerKey)
    return [start, end]
  }

  switch (key) {
    case 'tomorrow': return [new Date(year, month, day + 1), new Date(year, month, day + 1)]
    case 'thisMonth': return [new Date(year, month, 1), new Date(year, month + 1, 0)]
    case 'currentMonth': return [new Date(given.getFullYear(), given.getMonth(), 1), new Date(given.getFullYear(), given.getMonth() + 1, 0)]
    // Five months back and the present one make six. A month that lacks this day begins with its last one.
    case 'lastSixMonths': return [new Date(year, month - 5, Math.min(day, new Date(year, month - 4, 0).getDate())), today]
    default: return [new Date(1970, 1, 1), today]
  }
}

/** The default periods of reports and dashboards. */
export const DateRangePresets = {
  /** `given` counts for "currentMonth" only. A key that is not known means everything up to today. */
  getDateRange(key: string | number, given = new Date()): TextRange {
    const [begin, end] = daysOf(key, given).map(day => date(day, 'yyyy-MM-dd')) as [string, string]
    return { begindate: begin, enddate: end, beginmodifydate: begin, endmodifydate: end }
  },
}
