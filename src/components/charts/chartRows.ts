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

/**
 * The rows of a line from its first day or month to its last: the service may begin with the latest. The
 * labels may lack the year, and then one of them falls where it turns. So the order is that of most rows.
 */
export function earliestFirst<T extends { date?: string }>(rows: readonly T[]): T[] {
  const falls = rows.filter(({ date = '' }, at) => at > 0 && date < rows[at - 1]!.date!).length
  return falls > (rows.length - 1) / 2 ? [...rows].reverse() : [...rows]
}
