import { date } from '@/core/formatter'

/** A day as "yyyy-MM-dd". */
export const dayText = (day: unknown) => date(day, 'yyyy-MM-dd')

/** Year, month and day of a "yyyy-MM-dd" text. */
export const partsOf = (day: string) => day.split('-').map(Number)

/** The "yyyy-MM-dd" text of year, month and day. 31 April becomes 1 May. */
export const dayOf = ([year = 0, month = 1, day = 1]: number[]) => dayText(new Date(year, month - 1, day))

export const MIN_DAY = '2010-01-01'

export function maxDay() {
  const today = new Date()
  return dayText(new Date(today.getFullYear() + 2, today.getMonth(), today.getDate()))
}

/** All years from the earliest to the latest of these days. */
export function yearsOf(...days: string[]): number[] {
  const years = days.map(day => partsOf(day)[0]!)
  const first = Math.min(...years)
  return Array.from({ length: Math.max(...years) - first + 1 }, (_, index) => first + index)
}
