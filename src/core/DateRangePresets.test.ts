/*
 * Sets the clock to 15:30 local time on a chosen day and checks both ways to name a period: picker
 * keys, which give `Date` bounds, and report names, which give texts. Many rows sit on edges such
 * as Sundays, month ends and the turn of the year.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { DateRangePresets, getDateRange } from './DateRangePresets'
import { date } from './formatter'

beforeEach(() => {
  vi.useFakeTimers()
})

describe('date presets', () => {
  const sunday = '2026-03-29'
  // Sunday counts as the seventh day, so its week starts six days back, on 23 March. "3month" on
  // 31 May asks for 31 February, which rolls over to 3 March, or to 2 March in the leap year 2028.
  // "constructor" is no key of the map, so it means today.
  it.each([
    [sunday, 'week', '2026-03-23', '2026-03-29'],
    [sunday, 'week-1', '2026-03-16', '2026-03-22'],
    ['2026-03-30', 'week', '2026-03-30', '2026-03-30'],
    ['2026-03-31', 'month-1', '2026-02-01', '2026-02-28'],
    ['2026-01-01', 'month-1', '2025-12-01', '2025-12-31'],
    ['2026-01-01', '-1', '2025-12-31', '2025-12-31'],
    ['2026-05-31', '3month', '2026-03-03', '2026-05-31'],
    ['2028-05-31', '3month', '2028-03-02', '2028-05-31'],
    ['2026-12-25', 'quarter', '2026-10-01', '2026-12-25'],
    ['2026-12-25', 'year', '2026-01-01', '2026-12-25'],
    ['2026-12-25', '-30', '2026-11-25', '2026-11-25'],
    ['2026-12-25', 'constructor', '2026-12-25', '2026-12-25'],
  ])('of the picker: on %s, %s is %s to %s', (today, key, start, end) => {
    vi.setSystemTime(new Date(`${today}T15:30:00`))
    const range = getDateRange(key)
    expect(date(range.start, 'yyyy-MM-dd hh:mm:ss.S')).toBe(`${start} 00:00:00.0`)
    expect(date(range.end, 'yyyy-MM-dd hh:mm:ss.S')).toBe(`${end} 23:59:59.999`)
  })

  // The text "2" matches no case, because `switch` compares strictly, and gets the fallback, whose
  // month index 1 is February 1970. On 31 July the six months begin in February, on its last day,
  // the 28th.
  it.each([
    ['2026-03-10', 2, '2026-03-03', '2026-03-10'],
    ['2026-03-10', '2', '1970-02-01', '2026-03-10'],
    ['2026-03-10', 'month', '1970-02-01', '2026-03-10'],
    [sunday, 'thisWeek', '2026-03-23', '2026-03-29'],
    [sunday, 'lastWeek', '2026-03-16', '2026-03-22'],
    ['2026-03-31', 'lastMonth', '2026-02-01', '2026-02-28'],
    ['2026-02-10', 'thisMonth', '2026-02-01', '2026-02-28'],
    ['2026-12-31', 'tomorrow', '2027-01-01', '2027-01-01'],
    ['2026-12-25', 'monthToDate', '2026-12-01', '2026-12-25'],
    ['2026-12-25', 'lastSixMonths', '2026-07-25', '2026-12-25'],
    ['2026-07-31', 'lastSixMonths', '2026-02-28', '2026-07-31'],
  ])('of reports: on %s, %s is %s to %s', (today, key, begin, end) => {
    vi.setSystemTime(new Date(`${today}T15:30:00`))
    expect(DateRangePresets.getDateRange(key))
      .toEqual({ begindate: begin, enddate: end, beginmodifydate: begin, endmodifydate: end })
  })

  it('take the month of a given day', () => {
    // Month index 1 is February, which has 29 days in 2028.
    expect(DateRangePresets.getDateRange('currentMonth', new Date(2028, 1, 15)))
      .toMatchObject({ begindate: '2028-02-01', enddate: '2028-02-29' })
  })
})
