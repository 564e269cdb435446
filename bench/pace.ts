import type { Page } from '@playwright/test'
import { median, workOf } from './browser'

/** What the piece of work took where the limits were set, in milliseconds. */
const REFERENCE = 70

/** What it took since the last `readPace`. */
let taken: { clock: number, work: number }[] = []

/** Has the page do the same piece of work each time: sort, join and round, as the client does. */
export async function takePace(page: Page) {
  let clock = 0
  const work = await workOf(page, async () => {
    clock = await page.evaluate(() => {
      const begun = performance.now()
      const rows = Array.from({ length: 20_000 }, (_, at) => ({ code: `KH${at * 7919 % 20_000}`, money: at / 7 }))
      rows.sort((a, b) => a.code < b.code ? -1 : 1)
      const sums = new Map<string, number>()
      for (const { code, money } of rows) sums.set(code.slice(0, 4), (sums.get(code.slice(0, 4)) ?? 0) + Number(money.toFixed(2)))
      return performance.now() - begun
    })
  })
  taken.push({ clock, work: work * 1000 })
}

/** How many times as long as the reference this machine took lately; never less than once, as a frame takes its time anywhere. */
export function readPace() {
  const against = (times: number[]) => Math.max(1, median(times) / REFERENCE)
  const pace = { 'ms': against(taken.map(({ clock }) => clock)), 'ms of work': against(taken.map(({ work }) => work)), 'kB': 1, 'times': 1 }
  taken = []
  return pace
}
