/*
 * Checks that values survive the trip through JSON, and that damaged, full or absent storage still
 * gives a usable answer.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { readStored, removeStored, writeStored } from './storage'

beforeEach(() => {
  // The stubs go first, so that `clear` reaches the real storage. Values that the module holds in
  // memory stay: `tok` would still read "new" in a later test.
  vi.unstubAllGlobals()
  localStorage.clear()
})

it('gives back what was stored, digits as text too', () => {
  for (const value of ['0123', '', true, 0, { a: ['甲'] }]) {
    writeStored('k', value)
    expect(readStored('k')).toEqual(value)
  }
  removeStored('k')
  expect(readStored('k')).toBe('')
})

it('reads a damaged record as empty', () => {
  localStorage.setItem('k', '{"a":')
  expect(readStored('k')).toBe('')
})

it('keeps the newest value while the app runs where the device stores nothing more', () => {
  writeStored('tok', 'old')
  const stored = localStorage
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.getItem(key),
    removeItem: (key: string) => stored.removeItem(key),
    setItem: () => { throw new DOMException('', 'QuotaExceededError') },
  })
  writeStored('tok', 'new')
  expect(readStored('tok')).toBe('new')
  // A leftover "old" would come back at the next start.
  expect(stored.getItem('tok')).toBeNull()
})

it('works without any storage', () => {
  // Access now throws, so 1 is held in memory.
  vi.stubGlobal('localStorage', undefined)
  writeStored('k', 1)
  expect(readStored('k')).toBe(1)
  removeStored('k')
  expect(readStored('k')).toBe('')
})
