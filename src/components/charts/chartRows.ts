import { hundredfold } from '@/core/decimals'

/** A row of a chart card. Only the figures that its card shows are set. */
export interface ChartRow {
  /** For a line: the day or month. */
  date?: string
  /** For a pie: the label of the slice. */
  name?: string
  /** The row is the sum of all those that have no slice of their own. */
  rest?: boolean
  money?: number
  /** Profit. */
  total?: number
  num?: number
  /** Money collected. */
  back?: number
}

export type ChartFigure = 'money' | 'total' | 'num' | 'back'

/** The figures that a pie can show, by the names that the operator chooses from. */
export const pieMetrics: Record<string, ChartFigure> = {
  金额: 'money',
  毛利: 'total',
  笔数: 'num',
  数量: 'num',
  回款: 'back',
}

/** Rounds halves up, also below 0. */
export const toCents = (figure: number) => Math.round(hundredfold(figure)) / 100

/** Whether a day or month comes after another. Where the labels leave out the year, the shorter way round the calendar counts: "01-02" follows "12-31". */
function follows(label = '', earlier = ''): boolean {
  if (/^\d{4}/.test(label)) return label > earlier
  const placeOf = (text: string) => Number(text.slice(0, 2)) * 31 + Number(text.slice(3))
  return (placeOf(label) - placeOf(earlier) + 372) % 372 < 186
}

/** The rows of a line in the order of time: the service may send the latest day or month first. */
export function earliestFirst<T extends { date?: string }>(rows: readonly T[]): T[] {
  return rows.length > 1 && !follows(rows[1]!.date, rows[0]!.date) ? [...rows].reverse() : [...rows]
}
