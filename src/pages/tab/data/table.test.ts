import { beforeEach, expect, test, vi } from 'vitest'
import { lockOrientation } from '@/platform/orientation'
import request from '@/services/request'
import { ChartTable } from './table'

vi.mock('@/platform/orientation')

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(lockOrientation).mockClear()
  return () => vi.useRealTimers()
})

test.each([[100, ['portrait-primary']], [300, ['landscape-primary', 'portrait-primary']]])(
  'closed after %i ms, it leaves the phone upright', async (stay, turns) => {
    vi.spyOn(request, 'post').mockReturnValue(new Promise(() => {}))
    const page = new ChartTable()
    page.onLoad({ viewindex: '3' })
    await vi.advanceTimersByTimeAsync(stay)
    page.onUnload()
    await vi.advanceTimersByTimeAsync(1000)
    expect(vi.mocked(lockOrientation).mock.calls.flat()).toEqual(turns)
  })

test('draws the lines of the statistic that the address names, from the first month to the last', async () => {
  const datasource = [{ date: '2026-12', outcount: 5, incount: 7 }, { date: '2026-11', outcount: 1, incount: 2 }]
  vi.spyOn(request, 'post').mockResolvedValue({ type: 'normal', reqid: '', msg: '', data: { datasource, rowcount: 2 } })
  const page = new ChartTable()
  page.onLoad({ viewindex: '3' })
  await vi.waitFor(() => expect(page.datasource).toHaveLength(2))
  expect(page.columns).toEqual(['时间', '出库数', '入库数'])
  expect(page.options).toMatchObject({
    xAxis: [{ data: [{ value: '2026-11' }, { value: '2026-12' }] }],
    series: [{ name: '出库数', data: [{ value: 1 }, { value: 5 }] }, { name: '入库数', data: [{ value: 2 }, { value: 7 }] }],
  })
})
