/*
 * Checks which period and tab the statistics start with, what a change of tab does to the period,
 * and which days a tapped row opens. The clock is frozen, so that presets such as the month to
 * date give fixed days. Queries are read from the calls that the fake service records.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openedPage } from '@/core/openedPage'
import { type Call, fakeService } from '@/services/fakeService'
import type { PeriodStatistics } from './PeriodStatistics'
import { InOutStatistics, OperateStatistics, SaleStatistics, SaleSummary } from './statistics'

let calls: Call[]

beforeEach(() => {
  // Months count from 0, so this is 25 December 2026.
  vi.useFakeTimers({ now: new Date(2026, 11, 25, 15, 30) })
  calls = fakeService()
  // Vitest runs the returned function after each test, which brings the real clock back.
  return () => vi.useRealTimers()
})

/** The last query: its days, and whether it wants a row for each day (0) or month (1). The tab on display comes last. */
function asked(page: PeriodStatistics) {
  const { begindate, enddate, datetype } = calls.at(-1)!.data.conditionparam
  return [begindate, enddate, datetype, page.tabCheckedIndex]
}

const march = { begindate: '2024-03-05', enddate: '2024-03-20' }

// `SaleStatistics` ignores the days of the opener, whereas `SaleSummary` takes them.
// `OperateStatistics` takes them too, unless `datetype` is passed.
test.each([
  [SaleStatistics, {}, ['2026-12-01', '2026-12-25', 0, 0]],
  [SaleStatistics, { type: '1', ...march }, ['2026-01-01', '2026-12-25', 1, 1]],
  [SaleSummary, { type: 0 }, ['2026-12-18', '2026-12-25', 0, 0]],
  [SaleSummary, { type: 1, ...march }, ['2024-03-05', '2024-03-20', 1, 1]],
  [OperateStatistics, {}, ['2026-12-01', '2026-12-25', 0, 0]],
  [OperateStatistics, march, ['2024-03-05', '2024-03-20', 0, 0]],
  [OperateStatistics, { datetype: 0, ...march }, ['2026-12-25', '2026-12-25', 0, 0]],
  [OperateStatistics, { datetype: 1, ...march }, ['2026-12-01', '2026-12-31', 1, 1]],
])('%o opened with %o asks for %o', (Page, params, expected) => {
  expect(asked(openedPage<PeriodStatistics>(Page, params))).toEqual(expected)
})

// With periods of its own, a statistic starts the year anew; without them the chosen days in March
// stay.
test.each([
  [SaleStatistics, ['2026-01-01', '2026-12-25', 1, 1]],
  [OperateStatistics, ['2024-03-05', '2024-03-20', 1, 1]],
])('%o with a chosen period, turned to its months, asks for %o', (Page, expected) => {
  const page = openedPage<PeriodStatistics>(Page, {})
  Object.assign(page.conditionparam, march)
  page.tabClick(1)
  expect(asked(page)).toEqual(expected)
})

// The period ends on 01-03 of 2025. "12-30" sorts after "01-03" and so belongs to 2024, while
// "01-02" belongs to 2025.
test.each([
  [{ date: '2024-02' }, '2024-02-01', '2024-02-29'],
  [{ date: '2025-01-03', billdate: '2025-01-03 00:00:00' }, '2025-01-03', '2025-01-03'],
  [{ date: '01-02' }, '2025-01-02', '2025-01-02'],
  [{ date: '12-30' }, '2024-12-30', '2024-12-30'],
])('over New Year, the row %o leads to %s up to %s', (row, begindate, enddate) => {
  const page = openedPage(InOutStatistics, {})
  Object.assign(page.conditionparam, { begindate: '2024-12-28', enddate: '2025-01-03' })
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.onDetailClick(row)
  expect(openView).toHaveBeenCalledExactlyOnceWith('datainoutdetail', { datasource: { begindate, enddate }, viewindex: 3 })
})
