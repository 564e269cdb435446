/*
 * Checks the helpers for throttling, deferring and waiting for an element. The clock is faked, so
 * the tests step to the millisecond before and after a limit.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { createDeferred, getBoundingClientRect, throttle } from './utils'

beforeEach(() => {
  vi.useFakeTimers()
})

it('throttles: the first call runs at once, the last one during the wait when that is over', () => {
  const run = vi.fn()
  // Called as a method, so that the contexts checked at the end show that `this` survives the
  // delay.
  const page = { start: throttle(run, 2500) }
  page.start('a')
  page.start('b')
  vi.advanceTimersByTime(2499)
  page.start('c')
  expect(run.mock.calls).toEqual([['a']])
  vi.advanceTimersByTime(1)
  expect(run.mock.calls).toEqual([['a'], ['c']])
  // The delayed run at 2500 began a new wait until 5000, so a call at 4999 still has to wait 1 ms.
  vi.advanceTimersByTime(2499)
  page.start('d')
  expect(run).toHaveBeenCalledTimes(2)
  vi.advanceTimersByTime(1)
  expect(run.mock.calls[2]).toEqual(['d'])
  expect(run.mock.contexts).toEqual([page, page, page])
})

it('runs a deferred function once, after the present step', async () => {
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
  // Five retries 50 ms apart end at 250 ms.
  vi.advanceTimersByTime(249)
  expect(callback).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(callback.mock.calls).toEqual([[]])
})
