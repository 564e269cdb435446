import { hundredfold } from '@/core/decimals'

/** What the chart cards draw. Rows have the figures that their card shows. */
export interface ChartRow {
  /** The place on the axis of a line. */
  date?: string
  /** The label of a slice. */
  name?: string
  /** It stands for all that have no slice of their own. */
  rest?: boolean
  money?: number
  /** Profit. */
  total?: number
  num?: number
  /** Money collected. */
  back?: number
}

export type ChartFigure = 'money' | 'total' | 'num' | 'back'

/** The figures of a pie by the names under which they are offered. */
export const pieMetrics: Record<string, ChartFigure> = {
  金额: 'money',
  毛利: 'total',
  笔数: 'num',
  数量: 'num',
  回款: 'back',
}

/** Halves go up, below 0 too. */
export const toCents = (figure: number) => Math.round(hundredfold(figure)) / 100

/** Whether a day or month comes after another. Without their years the nearer way round the calendar counts: "01-02" follows "12-31". */
function follows(label = '', earlier = ''): boolean {
  if (/^\d{4}/.test(label)) return label > earlier
  const placeOf = (text: string) => Number(text.slice(0, 2)) * 31 + Number(text.slice(3))
  return (placeOf(label) - placeOf(earlier) + 372) % 372 < 186
}

/** The rows of a line from its first day or month to its last: the service may begin with the latest. */
export function earliestFirst<T extends { date?: string }>(rows: readonly T[]): T[] {
  return rows.length > 1 && !follows(rows[1]!.date, rows[0]!.date) ? [...rows].reverse() : [...rows]
}
