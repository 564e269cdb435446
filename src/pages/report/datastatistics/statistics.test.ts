import { beforeEach, expect, test, vi } from 'vitest'
import type { ListQuery } from '@/base/ListStore'
import { PageParamStore } from '@/core/PageParamStore'
import request from '@/services/request'
import type { PeriodStatistics } from './PeriodStatistics'
import { InOutStatistics, OperateStatistics, SaleStatistics, SaleSummary } from './statistics'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 25, 15, 30) })
  vi.spyOn(request, 'post').mockReturnValue(new Promise(() => {}))
  return () => vi.useRealTimers()
})

function opened(Page: new () => PeriodStatistics, params: object) {
  const page = new Page()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  return page
}

/** What was asked last: the days, one row a day (0) or a month (1), and the tab that is lit. */
function asked(page: PeriodStatistics) {
  const { begindate, enddate, datetype } = (vi.mocked(request.post).mock.lastCall![1] as ListQuery).conditionparam
  return [begindate, enddate, datetype, page.tabCheckedIndex]
}

const march = { begindate: '2024-03-05', enddate: '2024-03-20' }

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
  expect(asked(opened(Page, params))).toEqual(expected)
})

test.each([
  [SaleStatistics, ['2026-01-01', '2026-12-25', 1, 1]],
  [OperateStatistics, ['2024-03-05', '2024-03-20', 1, 1]],
])('in %o a tab after days of one\'s own asks for %o', (Page, expected) => {
  const page = opened(Page, {})
  Object.assign(page.conditionparam, march)
  page.tabClick(1)
  expect(asked(page)).toEqual(expected)
})

test.each([
  [{ date: '2024-02' }, '2024-02-01', '2024-02-29'],
  [{ date: '2025-01-03', billdate: '2025-01-03 00:00:00' }, '2025-01-03', '2025-01-03'],
  [{ date: '01-02' }, '2025-01-02', '2025-01-02'],
  [{ date: '12-30' }, '2024-12-30', '2024-12-30'],
])('over New Year, the row %o leads to %s up to %s', (row, begindate, enddate) => {
  const page = opened(InOutStatistics, {})
  Object.assign(page.conditionparam, { begindate: '2024-12-28', enddate: '2025-01-03' })
  const openView = vi.spyOn(page, 'openView').mockReturnValue()
  page.onDetailClick(row)
  expect(openView).toHaveBeenCalledExactlyOnceWith('datainoutdetail', { datasource: { begindate, enddate }, viewindex: 3 })
})
