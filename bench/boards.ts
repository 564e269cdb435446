import type { Page } from '@playwright/test'
import { type Figure, type Open, workOf } from './browser'
import { measureEach, readyPages } from './rounds'

const ROUNDS = 6

/** Taps the tab and waits until no card waits for figures any more and the trend is drawn. */
async function showBoard(page: Page) {
  await page.evaluate(() => [...document.querySelectorAll('button')].find(button => button.textContent.trim() === '经营分析')!.click())
  // Looking at each frame would cost more than what is measured.
  await page.waitForFunction(() => {
    const trend = document.querySelector('.trend-chart svg')
    return trend && getComputedStyle(trend).visibility === 'visible' && !document.querySelector('.board-card[aria-busy=true]')
  }, undefined, { polling: 100 })
}

/** The browser's own tools come into the page with their first question. */
const prepare = (page: Page) => page.waitForFunction(() => true)

export async function measureBoards(open: Open, app: string): Promise<Figure[]> {
  const pages = await readyPages(open, ROUNDS, async (page) => {
    await page.goto(app)
    await page.locator('.login__demo').click()
    await page.locator('.home__figures').waitFor()
    // An operator reads the home tab; the page fetches meanwhile what comes next.
    await page.waitForTimeout(5000)
    await prepare(page)
  })
  const show = () => measureEach(pages, async page => await workOf(page, () => showBoard(page)) * 1000)
  const first = await show()
  await Promise.all(pages.map(page => page.getByRole('button', { name: '首页' }).click()))
  await pages[0]!.waitForTimeout(1000)
  const again = await show()
  // What else the machine does only adds to the cost: the least of the rounds is the page's own.
  return [
    { name: 'analysis tab with all figures and its first chart, the client\'s own share', value: Math.min(...first), limit: 600, unit: 'ms' },
    { name: 'the same once more', value: Math.min(...again), limit: 400, unit: 'ms' },
  ]
}
