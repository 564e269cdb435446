/*
 * Runs the sideways chart page with a mocked orientation lock, fake timers and a fake service. The
 * tests cover how the screen is turned and turned back, and how the rows of an answer become the
 * columns, labels and series of the chart.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { lockOrientation } from '@/platform/orientation'
import { fakeService } from '@/services/fakeService'
import { ChartTable } from './table'

vi.mock('@/platform/orientation')

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(lockOrientation).mockClear()
  // Vitest calls the returned function after each test, so the real clock comes back even if the
  // test failed.
  return () => vi.useRealTimers()
})

// The page turns the screen 200 ms after loading. Closed after 100 ms, it must drop the waiting
// turn, or the phone would tip over later.
test.each([[100, ['portrait-primary']], [300, ['landscape-primary', 'portrait-primary']]])(
  'a chart closed after %i ms leaves the phone upright', async (stay, turns) => {
    fakeService()
    const page = new ChartTable()
    page.onLoad({ viewindex: '3' })
    await vi.advanceTimersByTimeAsync(stay)
    page.onUnload()
    await vi.advanceTimersByTimeAsync(1000)
    expect(vi.mocked(lockOrientation).mock.calls.flat()).toEqual(turns)
  })

test('draws the statistic with the number that the opener names, from its first month to its last', async () => {
  // The later month comes first here, so that the expected order proves the sorting.
  const datasource = [{ date: '2026-12', outcount: 5, incount: 7 }, { date: '2026-11', outcount: 1, incount: 2 }]
  fakeService({ getdatalist: { datasource, rowcount: 2 } })
  const page = new ChartTable()
  page.onLoad({ viewindex: '3' })
  await vi.waitFor(() => expect(page.datasource).toHaveLength(2))
  expect(page.columns).toEqual(['时间', '出库数', '入库数'])
  expect(page.options).toMatchObject({
    xAxis: [{ data: [{ value: '2026-11' }, { value: '2026-12' }] }],
    series: [{ name: '出库数', data: [{ value: 1 }, { value: 5 }] }, { name: '入库数', data: [{ value: 2 }, { value: 7 }] }],
  })
})

test.each([null, undefined])('a row whose date is %s has no label in the chart', async (date) => {
  const datasource = [{ date: '2026-12', outcount: 5 }, { date, outcount: 1 }]
  fakeService({ getdatalist: { datasource, rowcount: 2 } })
  const page = new ChartTable()
  page.onLoad({ viewindex: '3' })
  await vi.waitFor(() => expect(page.datasource).toHaveLength(2))
  expect(page.options.xAxis![0]!.data!.map(({ value }) => value)).toContain('')
})
