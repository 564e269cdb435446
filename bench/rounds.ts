import type { Page } from '@playwright/test'
import type { Open } from './browser'
import { takePace } from './pace'

/** To a cheap phone's speed. */
const SLOWDOWN = 4

/** Several pages, made ready side by side and at full speed. */
export function readyPages(open: Open, count: number, prepare: (page: Page) => Promise<unknown>): Promise<Page[]> {
  return Promise.all(Array.from({ length: count }, async () => {
    const page = await open()
    await prepare(page)
    return page
  }))
}

/** Measures the pages one after the other, each on a slowed processor. */
export async function measureEach<T>(pages: Page[], measure: (page: Page) => Promise<T>): Promise<T[]> {
  const measured: T[] = []
  for (const page of pages) {
    const devtools = await page.context().newCDPSession(page)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
    await takePace(page)
    measured.push(await measure(page))
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await devtools.detach()
  }
  return measured
}
