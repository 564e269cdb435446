import type { BrowserContext, Page } from '@playwright/test'
import { type Figure, median, slowPage, workOf } from './browser'

const ROUNDS = 5

/** Taps the tab and waits until no card waits for figures any more and the trend is drawn. */
const showBoard = (page: Page) => page.evaluate(() => new Promise<void>((resolve) => {
  const look = () => {
    const trend = document.querySelector('.trend-chart canvas')
    const drawn = trend && getComputedStyle(trend).visibility === 'visible' && !document.querySelector('.board-card[aria-busy=true]')
    if (!drawn) return requestAnimationFrame(look)
    requestAnimationFrame(() => resolve())
  }
  ;[...document.querySelectorAll('button')].find(button => button.textContent.trim() === '经营分析')!.click()
  requestAnimationFrame(look)
}))

/** What came over the line for the charts, in kilobytes. */
const chartScript = (page: Page) => page.evaluate(() => (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
  .filter(({ name }) => name.includes('/drawing-')).reduce((sum, file) => sum + file.encodedBodySize, 0) / 1000)

export async function measureBoards(open: () => Promise<BrowserContext>, app: string): Promise<Figure[]> {
  const [first, again]: [number[], number[]] = [[], []]
  let [early, script] = [0, 0]
  for (let round = 0; round < ROUNDS; round++) {
    const context = await open()
    const page = await slowPage(context)
    await page.goto(app)
    await page.locator('.login__demo').click()
    await page.locator('.home__figures').waitFor()
    await page.waitForTimeout(3000)
    early = Math.max(early, await chartScript(page))
    for (const times of [first, again]) {
      times.push(await workOf(page, () => showBoard(page)) * 1000)
      await page.getByRole('button', { name: '首页' }).click()
      await page.waitForTimeout(1000)
    }
    script = await chartScript(page)
    await context.close()
  }
  return [
    { name: 'analysis tab with all figures and its first chart, the client\'s own share', value: median(first), limit: 500, unit: 'ms' },
    { name: 'the same once more', value: median(again), limit: 250, unit: 'ms' },
    { name: 'script fetched for the first chart, compressed', value: script, limit: 180, unit: 'kB' },
    { name: 'script for charts fetched before that', value: early, limit: 0, unit: 'kB' },
  ]
}
