import type { Page } from '@playwright/test'
import { median } from './browser'

/** How many milliseconds the piece of work took on the machine for which the limits are set. */
const REFERENCE = 130

/** How long it took since the last `readPace`. */
let taken: number[] = []

/** Has the page do the same piece of work each time: it sorts, joins and rounds, as the client does. */
export async function takePace(page: Page) {
  taken.push(await page.evaluate(() => {
    const begun = performance.now()
    const rows = Array.from({ length: 20_000 }, (_, at) => ({ code: `KH${at * 7919 % 20_000}`, money: at / 7 }))
    rows.sort((a, b) => a.code < b.code ? -1 : 1)
    const sums = new Map<string, number>()
    for (const { code, money } of rows) sums.set(code.slice(0, 4), (sums.get(code.slice(0, 4)) ?? 0) + Number(money.toFixed(2)))
    return performance.now() - begun
  }))
}

/**
 * How many times as long this machine took lately, with whatever else runs on it. A quicker one counts as
 * the reference: a frame takes its time anywhere.
 */
export function readPace(): number {
  const pace = Math.max(1, median(taken) / REFERENCE)
  taken = []
  return pace
}
