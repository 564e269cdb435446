import type { Row } from '@/base/BasePage'
import { type ChartFigure, type ChartRow, toCents } from '@/components/charts/chartRows'
import type { RankingRow } from '@/components/charts/XRanking.vue'
import type { Tile } from '@/components/charts/XStatistics.vue'
import { numberOf, sumOf } from '@/core/decimals'

/**
 * Gives the function that makes tiles of totals. `fields` holds the name of each tile, its field in the totals
 * and how that is written. A missing figure shows as "–".
 */
export const tilesOf = (...fields: [valName: string, field: string, written?: (figure: unknown) => string][]) => (totals: Row = {}): Tile[] =>
  fields.map(([valName, field, written = String]) => ({ valName, value: totals[field] == null ? '–' : written(totals[field]) }))

/** The rows of a ranking. Without a field for the unit, the values are money. */
export function rankingOf(rows: readonly Row[] = [], name: string, value: string, unit?: string): RankingRow[] {
  const percent = sumOf(rows, value)
  return rows.map(row => ({
    name: row[name], tnum: row[value], uname: !unit ? '￥' : row[unit] ? `(${row[unit]})` : '', percent,
  }))
}

/** The most slices of a ring: it has no more colours. */
const SLICES = 6

/**
 * Where the rows don't add up to the total, keeps the first ones and adds one for the rest, so that the ring shows
 * the whole. Without a total from the server the rows stay as they are.
 */
export function withRest(rows: ChartRow[], figure: ChartFigure, total: unknown): ChartRow[] {
  // Rounded to cents: the tiny error of a binary sum is no rest.
  const restOf = (shown: ChartRow[]) => toCents(numberOf(total) - sumOf(shown, figure))
  if (total == null || Number.isNaN(Number(total)) || !restOf(rows)) return rows
  const first = rows.slice(0, SLICES - 1)
  return [...first, { name: '其他', rest: true, [figure]: restOf(first) }]
}
