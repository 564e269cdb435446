/*
 * Checks what merging changes in the target, and what it must not share or reach.
 */
import { describe, expect, it } from 'vitest'
import { mixinDeep } from './mixinDeep'

describe('mixinDeep', () => {
  it('merges records by key and lists by place, and shares neither with its sources', () => {
    const run = () => {}
    const source = { axis: { show: true }, series: [{ data: [9] }], run }
    // The list and the null are no plain records and are skipped.
    const target = mixinDeep({ axis: { min: 0 }, series: [{ data: [1, 2, 3] }, 5] }, [7], null, source)
    expect(target).toEqual({ axis: { min: 0, show: true }, series: [{ data: [9, 2, 3] }, 5], run })
    const copy = mixinDeep({}, source)
    expect(copy).not.toBe(source)
    expect((copy as typeof source).series[0]).not.toBe(source.series[0])
  })

  it('lets nothing through to the prototypes', () => {
    // `JSON.parse` creates `__proto__` as an ordinary own key; an object literal would set the
    // prototype instead.
    mixinDeep({}, JSON.parse('{"__proto__":{"bad":1},"constructor":{"prototype":{"bad":1}}}'))
    expect(({} as { bad?: number }).bad).toBeUndefined()
  })
})
