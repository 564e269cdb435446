import type { BrowserContext, Page } from '@playwright/test'
import { type Figure, slowPage, workOf } from './browser'

const ROUNDS = 6

/** Taps the tab and waits until no card waits for figures any more and the trend is drawn. */
async function showBoard(page: Page) {
  await page.evaluate(() => [...document.querySelectorAll('button')].find(button => button.textContent.trim() === '经营分析')!.click())
  // Looking at each frame would cost more than what is measured.
  await page.waitForFunction(() => {
    const trend = document.querySelector('.trend-chart canvas')
    return trend && getComputedStyle(trend).visibility === 'visible' && !document.querySelector('.board-card[aria-busy=true]')
  }, undefined, { polling: 100 })
}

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
    // An operator reads the home tab; the page fetches meanwhile what comes next.
    await page.waitForTimeout(5000)
    early = Math.max(early, await chartScript(page))
    for (const times of [first, again]) {
      times.push(await workOf(page, () => showBoard(page)) * 1000)
      await page.getByRole('button', { name: '首页' }).click()
      await page.waitForTimeout(1000)
    }
    script = await chartScript(page)
    await context.close()
  }
  // What else the machine does only adds to the cost: the least of the rounds is the page's own.
  return [
    { name: 'analysis tab with all figures and its first chart, the client\'s own share', value: Math.min(...first), limit: 500, unit: 'ms' },
    { name: 'the same once more', value: Math.min(...again), limit: 250, unit: 'ms' },
    { name: 'script fetched for the first chart, compressed', value: script, limit: 180, unit: 'kB' },
    { name: 'script for charts fetched before that', value: early, limit: 0, unit: 'kB' },
  ]
}
