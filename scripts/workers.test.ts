// @vitest-environment node
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { quota } from './workers'

// A quota of 150000 in a period of 100000 is 1.5 processors, rounded up to 2. No limit is written
// as max, which is no number, or as -1; missing files mean the same.
it.each([
  [{ 'cpu.max': '150000 100000\n' }, 2],
  [{ 'cpu.max': 'max 100000\n' }, Infinity],
  [{ 'cpu/cpu.cfs_quota_us': '200000\n', 'cpu/cpu.cfs_period_us': '100000\n' }, 2],
  [{ 'cpu/cpu.cfs_quota_us': '-1\n', 'cpu/cpu.cfs_period_us': '100000\n' }, Infinity],
  [{}, Infinity],
])('a container with %j has %d processors', (files, processors) => {
  const folder = mkdtempSync(join(tmpdir(), 'tallyfen-quota-'))
  // Made for every case, since writing cpu/cpu.cfs_quota_us fails without its folder.
  mkdirSync(join(folder, 'cpu'))
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text)
  expect(quota(folder)).toBe(processors)
  rmSync(folder, { recursive: true })
})
