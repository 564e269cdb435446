import type { Row } from '@/base/BasePage'
import type { RankingRow } from '@/components/charts/XRanking.vue'
import type { Tile } from '@/components/charts/XStatistics.vue'
import { numberOf } from '@/core/decimals'

/** Tiles by their names, each with its field in the totals and what stands before it. Without totals yet they say so. */
export const tilesOf = (...fields: [valName: string, field: string, unit?: string][]) => (totals: Row = {}): Tile[] =>
  fields.map(([valName, field, unit = '']) => ({ valName, value: totals[field] == null ? '–' : `${unit}${String(totals[field])}` }))

/** Without a field for the unit, the values are money. */
export function rankingOf(rows: readonly Row[] = [], name: string, value: string, unit?: string): RankingRow[] {
  const percent = rows.reduce((sum, row) => sum + numberOf(row[value]), 0)
  return rows.map(row => ({
    name: row[name], tnum: row[value], uname: unit ? `(${String(row[unit] ?? '')})` : '￥', percent,
  }))
}
