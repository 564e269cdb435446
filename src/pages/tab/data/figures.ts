import type { Row } from '@/base/BasePage'
import { type ChartFigure, type ChartRow, toCents } from '@/components/charts/chartRows'
import type { RankingRow } from '@/components/charts/XRanking.vue'
import type { Tile } from '@/components/charts/XStatistics.vue'
import { numberOf, sumOf } from '@/core/decimals'

/** Tiles by their names, each with its field in the totals and how that is written. Without totals yet they say so. */
export const tilesOf = (...fields: [valName: string, field: string, written?: (figure: unknown) => string][]) => (totals: Row = {}): Tile[] =>
  fields.map(([valName, field, written = String]) => ({ valName, value: totals[field] == null ? '–' : written(totals[field]) }))

/** Without a field for the unit, the values are money. */
export function rankingOf(rows: readonly Row[] = [], name: string, value: string, unit?: string): RankingRow[] {
  const percent = sumOf(rows, value)
  return rows.map(row => ({
    name: row[name], tnum: row[value], uname: !unit ? '￥' : row[unit] ? `(${row[unit]})` : '', percent,
  }))
}

/** As many as a ring has colours. */
const SLICES = 6

/** The first rows of many, and one for the rest: a ring and its sum are those of the whole, wherever the server tells that. */
export function withRest(rows: ChartRow[], figure: ChartFigure, total: unknown): ChartRow[] {
  // In cents: what binary sums leave behind is no rest.
  const restOf = (shown: ChartRow[]) => toCents(numberOf(total) - sumOf(shown, figure))
  if (total == null || Number.isNaN(Number(total)) || !restOf(rows)) return rows
  const first = rows.slice(0, SLICES - 1)
  return [...first, { name: '其他', rest: true, [figure]: restOf(first) }]
}
