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
