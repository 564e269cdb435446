import { dayAfter, dayText } from '../dates'
import { text } from '../fields'
import type { ListQuery } from '../listing'
import type { Call } from '../method'

/** A day or a month of a period, cut off where the period ends. */
export interface Step {
  /** "yyyy-MM-dd" or "yyyy-MM". */
  date: string
  begindate: string
  enddate: string
}

const MONTHS = '1'

/** The days or months of the period, latest first. It is cut off before the first bill and after today. */
export function stepsOf({ company, state }: Call, { condition }: ListQuery): Step[] {
  const today = dayText(state.now())
  const firstBill = company.bills.reduce((first, { header }) => header.billdate < first ? header.billdate : first, today)
  const begin = [text(condition.begindate).slice(0, 10), firstBill].sort().at(-1)!
  // A text that is no day gives "NaN-NaN-NaN", which sorts behind today. Counting back from such a text would never end.
  const end = [dayAfter(text(condition.enddate), 0), today].sort()[0]!
  const steps: Step[] = []
  for (let day = end; day >= begin; day = dayAfter(day, -1)) {
    const date = text(condition.datetype) === MONTHS ? day.slice(0, 7) : day
    const last = steps.at(-1)
    if (last?.date === date) last.begindate = day
    else steps.push({ date, begindate: day, enddate: day })
  }
  return steps
}
