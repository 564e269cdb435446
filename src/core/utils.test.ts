import { beforeEach, describe, expect, it, vi } from 'vitest'
import { DateRangePresets } from './DateRangePresets'
import { date } from './formatter'
import { createDeferred, getBoundingClientRect, getDateRange, mixinDeep, throttle } from './utils'

beforeEach(() => {
  vi.useFakeTimers()
})

describe('date presets', () => {
  const sunday = '2026-03-29'
  it.each([
    [sunday, 'week', '2026-03-23', '2026-03-29'],
    [sunday, 'week-1', '2026-03-16', '2026-03-22'],
    ['2026-03-30', 'week', '2026-03-30', '2026-03-30'],
    ['2026-03-31', 'month-1', '2026-02-01', '2026-02-28'],
    ['2026-01-01', 'month-1', '2025-12-01', '2025-12-31'],
    ['2026-01-01', '-1', '2025-12-31', '2025-12-31'],
    ['2026-05-31', '3month', '2026-03-03', '2026-05-31'],
    ['2028-05-31', '3month', '2028-03-02', '2028-05-31'],
    ['2026-12-25', 'quarter', '2026-10-01', '2026-12-25'],
    ['2026-12-25', 'year', '2026-01-01', '2026-12-25'],
    ['2026-12-25', '-30', '2026-11-25', '2026-11-25'],
    ['2026-12-25', 'constructor', '2026-12-25', '2026-12-25'],
  ])('of the picker: on %s, %s is %s to %s', (today, key, start, end) => {
    vi.setSystemTime(new Date(`${today}T15:30:00`))
    const range = getDateRange(key)
    expect(date(range.start, 'yyyy-MM-dd hh:mm:ss.S')).toBe(`${start} 00:00:00.0`)
    expect(date(range.end, 'yyyy-MM-dd hh:mm:ss.S')).toBe(`${end} 23:59:59.999`)
  })

  it.each([
    ['2026-03-10', 2, '2026-03-03', '2026-03-10'],
    ['2026-03-10', '2', '1970-02-01', '2026-03-10'],
    ['2026-03-10', 'month', '1970-02-01', '2026-03-10'],
    [sunday, 'thisWeek', '2026-03-23', '2026-03-29'],
    [sunday, 'lastWeek', '2026-03-16', '2026-03-22'],
    ['2026-03-31', 'lastMonth', '2026-02-01', '2026-02-28'],
    ['2026-02-10', 'thisMonth', '2026-02-01', '2026-02-28'],
    ['2026-12-31', 'tomorrow', '2027-01-01', '2027-01-01'],
    ['2026-12-25', 'monthToDate', '2026-12-01', '2026-12-25'],
    ['2026-12-25', 'lastSixMonths', '2026-07-25', '2026-12-25'],
    ['2026-07-31', 'lastSixMonths', '2026-02-28', '2026-07-31'],
  ])('of reports: on %s, %s is %s to %s', (today, key, begin, end) => {
    vi.setSystemTime(new Date(`${today}T15:30:00`))
    expect(DateRangePresets.getDateRange(key))
      .toEqual({ begindate: begin, enddate: end, beginmodifydate: begin, endmodifydate: end })
  })

  it('take the month of a given day', () => {
    expect(DateRangePresets.getDateRange('currentMonth', new Date(2028, 1, 15)))
      .toMatchObject({ begindate: '2028-02-01', enddate: '2028-02-29' })
  })
})

describe('mixinDeep', () => {
  it('merges records by key and lists by place, and shares neither with its sources', () => {
    const run = () => {}
    const source = { axis: { show: true }, series: [{ data: [9] }], run }
    const target = mixinDeep({ axis: { min: 0 }, series: [{ data: [1, 2, 3] }, 5] }, [7], null, source)
    expect(target).toEqual({ axis: { min: 0, show: true }, series: [{ data: [9, 2, 3] }, 5], run })
    const copy = mixinDeep({}, source)
    expect(copy).not.toBe(source)
    expect((copy as typeof source).series[0]).not.toBe(source.series[0])
  })

  it('lets nothing through to the prototypes', () => {
    mixinDeep({}, JSON.parse('{"__proto__":{"bad":1},"constructor":{"prototype":{"bad":1}}}'))
    expect(({} as { bad?: number }).bad).toBeUndefined()
  })
})

it('throttles: the first call runs, the last one within the wait when that is over', () => {
  const run = vi.fn()
  const page = { start: throttle(run, 2500) }
  page.start('a')
  page.start('b')
  vi.advanceTimersByTime(2499)
  page.start('c')
  expect(run.mock.calls).toEqual([['a']])
  vi.advanceTimersByTime(1)
  expect(run.mock.calls).toEqual([['a'], ['c']])
  vi.advanceTimersByTime(2499)
  page.start('d')
  expect(run).toHaveBeenCalledTimes(2)
  vi.advanceTimersByTime(1)
  expect(run.mock.calls[2]).toEqual(['d'])
  expect(run.mock.contexts).toEqual([page, page, page])
})

it('runs what was put off once, after the present step', async () => {
  const run = vi.fn()
  const later = createDeferred<number>(run)
  later.resolve(1)
  later.resolve(2)
  expect(run).not.toHaveBeenCalled()
  await Promise.resolve()
  expect(run.mock.calls).toEqual([[1]])
})

it('waits a quarter of a second for an element, then reports none, once', () => {
  const callback = vi.fn()
  getBoundingClientRect('.missing', callback)
  vi.advanceTimersByTime(249)
  expect(callback).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(callback.mock.calls).toEqual([[]])
})
