interface MomentRange {
  start: Date
  end: Date
}

function daysOf(key: string): [Date, Date] {
  const now = new Date()
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const today = new Date(year, month, day)
  // Weeks begin on Monday.
  const monday = day + 1 - (now.getDay() || 7)
  switch (key) {
    case '-1': return [new Date(year, month, day - 1), new Date(year, month, day - 1)]
    // One single day: whoever wants the last 30 days takes its start and today's end.
    case '-30': return [new Date(year, month, day - 30), new Date(year, month, day - 30)]
    case 'week': return [new Date(year, month, monday), today]
    case 'week-1': return [new Date(year, month, monday - 7), new Date(year, month, monday - 1)]
    case 'month': return [new Date(year, month, 1), today]
    case 'month-1': return [new Date(year, month - 1, 1), new Date(year, month, 0)]
    // A day that the month lacks rolls over into the next: 31 May gives 3 March.
    case '3month': return [new Date(year, month - 3, day), today]
    case 'quarter': return [new Date(year, month - month % 3, 1), today]
    case 'year': return [new Date(year, 0, 1), today]
    default: return [today, today]
  }
}

/** The date presets of pickers and dashboards, as whole days; an unknown key is today. */
export function getDateRange(key: string): MomentRange {
  const [start, last] = daysOf(key)
  const end = new Date(last)
  end.setHours(23, 59, 59, 999)
  return { start, end }
}
