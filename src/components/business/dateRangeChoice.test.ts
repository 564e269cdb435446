/*
 * Checks which days DateRangeChoice opens with, which presets and years it offers, and what a
 * preset changes. The clock is frozen, because the defaults, the presets and the last year are all
 * derived from today.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { DateRangeChoice, type DateRangeOptions } from './dateRangeChoice'

const rangeOf = ({ days }: DateRangeChoice) => `${days.start} ~ ${days.end}`

describe('DateRangeChoice', () => {
  // A Friday, so late that it is already the next day in time zones further east.
  beforeEach(() => { vi.useFakeTimers({ now: new Date(2026, 11, 25, 23, 30) }) })
  afterEach(() => { vi.useRealTimers() })

  // A missing key means today, but a key passed as undefined overrides that default and counts as
  // empty. With both days empty the default preset applies, here the week from Monday the 21st;
  // with one empty, only that side falls back to the earliest or latest day. A reversed range is
  // kept as given.
  it.each<[DateRangeOptions, range: string]>([
    [{}, '2026-12-25 ~ 2026-12-25'],
    [{ start: '2026-12-31', end: '2026-12-01' }, '2026-12-31 ~ 2026-12-01'],
    [{ start: '2026-11-30 08:00:00', end: new Date(2026, 11, 1) }, '2026-11-30 ~ 2026-12-01'],
    [{ start: '', end: undefined }, '2026-12-21 ~ 2026-12-25'],
    [{ start: null, end: null, defaultRange: 'month' }, '2026-12-01 ~ 2026-12-25'],
    [{ start: '2026-12-01', end: '' }, '2026-12-01 ~ 2028-12-25'],
    [{ start: '', end: '2026-12-01' }, '2010-01-01 ~ 2026-12-01'],
  ])('opens %o with %s', (options, range) => {
    expect(rangeOf(new DateRangeChoice(options))).toBe(range)
  })

  it('offers the presets that the page asks for, in its order, and ignores unknown keys', () => {
    expect(new DateRangeChoice().presets.map(({ text }) => text).join()).toBe('昨日,今日,本周,上周,本月,上月,近三月,本季,本年')
    // "null" has no label, so it is dropped; the other two keep the order in which they were
    // passed.
    expect(new DateRangeChoice({ ranges: 'null,month,0' }).presets).toEqual([{ text: '本月', value: 'month' }, { text: '今日', value: '0' }])
    expect(new DateRangeChoice({ showRanges: false }).presets).toEqual([])
  })

  it('a preset sets both days, and the wheels stay at the start or the end', () => {
    const choice = new DateRangeChoice({ current: 'end' })
    choice.choosePreset('month-1')
    expect(rangeOf(choice)).toBe('2026-11-01 ~ 2026-11-30')
    expect(choice.current).toBe('end')
  })

  it('offers the years from 2010 to two years from now, and those of older days that the page passes', () => {
    const span = (options: DateRangeOptions) => {
      const { years } = new DateRangeChoice(options)
      return [years[0], years.at(-1), years.length]
    }
    expect(span({})).toEqual([2010, 2028, 19])
    // The start lies before the usual first year, so the list stretches back to it without gaps:
    // 1970 to 2028 makes 59 years.
    expect(span({ start: '1970-02-01' })).toEqual([1970, 2028, 59])
  })
})
