import { date } from './formatter'

type Days = [first: Date, last: Date]

/** The first and last day of a period. `given` counts for "currentMonth" only. */
function daysOf(period: unknown, given = new Date()): Days | undefined {
  const now = new Date()
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const today = new Date(year, month, day)
  const back = (days: number) => new Date(year, month, day - days)
  const sinceMonday = (now.getDay() || 7) - 1

  switch (period) {
    case 2: return [back(7), today]
    case 3: return [back(30), today]
    case 4: return [back(90), today]
    case 5: return [back(365), today]
    case 'yesterday': return [back(1), back(1)]
    case 1:
    case 'today': return [today, today]
    case 'tomorrow': return [back(-1), back(-1)]
    case 'thirtyDaysAgo': return [back(30), back(30)]
    case 'thisWeek': return [back(sinceMonday), today]
    case 'lastWeek': return [back(sinceMonday + 7), back(sinceMonday + 1)]
    case 'thisMonth': return [new Date(year, month, 1), new Date(year, month + 1, 0)]
    case 'monthToDate': return [new Date(year, month, 1), today]
    case 'currentMonth': return [new Date(given.getFullYear(), given.getMonth(), 1), new Date(given.getFullYear(), given.getMonth() + 1, 0)]
    case 'lastMonth': return [new Date(year, month - 1, 1), new Date(year, month, 0)]
    // A day that the month lacks rolls over into the next: 31 May gives 3 March.
    case 'lastThreeMonths': return [new Date(year, month - 3, day), today]
    // Five months back and the present one make six. If the first month lacks this day, its last day begins the period.
    case 'lastSixMonths': return [new Date(year, month - 5, Math.min(day, new Date(year, month - 4, 0).getDate())), today]
    case 'thisQuarter': return [new Date(year, month - month % 3, 1), today]
    case 'thisYear': return [new Date(year, 0, 1), today]
  }
}

/** A period as list queries take it, each day as "yyyy-MM-dd". */
interface TextRange {
  begindate: string
  enddate: string
  beginmodifydate: string
  endmodifydate: string
}

/** The periods of reports and boards. */
export const DateRangePresets = {
  /** A name that is not known means everything up to today. */
  getDateRange(period: string | number, given?: Date): TextRange {
    const days = daysOf(period, given) ?? [new Date(1970, 1, 1), new Date()]
    const [begin, end] = days.map(day => date(day, 'yyyy-MM-dd')) as [string, string]
    return { begindate: begin, enddate: end, beginmodifydate: begin, endmodifydate: end }
  },
}

/** The periods by the keys with which pages fill the date picker. */
const pickerKeys = new Map([
  ['-1', 'yesterday'],
  ['-30', 'thirtyDaysAgo'],
  ['week', 'thisWeek'],
  ['week-1', 'lastWeek'],
  ['month', 'monthToDate'],
  ['month-1', 'lastMonth'],
  ['3month', 'lastThreeMonths'],
  ['quarter', 'thisQuarter'],
  ['year', 'thisYear'],
])

/** A period of the date picker, from its first moment to its last; a key that is not known means today. */
export function getDateRange(key: string): { start: Date, end: Date } {
  const [start, last] = daysOf(pickerKeys.get(key) ?? 'today')!
  const end = new Date(last)
  end.setHours(23, 59, 59, 999)
  return { start, end }
}
