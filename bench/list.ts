import type { Page } from '@playwright/test'
import { type Figure, type Open, workOf } from './browser'
import { measureEach, readyPages } from './rounds'

const ROUNDS = 3
const PAGES = 50
const PAGE_ROWS = 20

/** Scrolls to the end and waits until the list has grown to so many rows and was drawn. */
export function growTo(page: Page, rows: number): Promise<void> {
  return page.evaluate(async (expected) => {
    const list = document.querySelector('.x-list')!
    const drawn = list.getElementsByClassName('report__count')
    while (drawn.length < expected) {
      list.scrollTop = list.scrollHeight
      await new Promise(resolve => setTimeout(resolve, 20))
    }
    await new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  }, rows)
}

/** What one more page of rows costs the page's own thread. */
const costOf = (page: Page, count: number) => workOf(page, () => growTo(page, count * PAGE_ROWS))

/** `gallery` is the address of the built gallery, which has a list of a thousand rows. */
export async function measureList(open: Open, gallery: string): Promise<Figure[]> {
  const pages = await readyPages(open, ROUNDS, async (page) => {
    await page.goto(`${gallery}/?only=XList`)
    await page.locator('.x-list').first().waitFor()
    await growTo(page, PAGE_ROWS)
  })
  const early: number[] = []
  const late: number[] = []
  await measureEach(pages, async (page) => {
    for (const count of [2, 3, 4]) early.push(await costOf(page, count))
    await growTo(page, (PAGES - 3) * PAGE_ROWS)
    for (const count of [PAGES - 2, PAGES - 1, PAGES]) late.push(await costOf(page, count))
  })
  // What else the machine does only adds to the cost of a page.
  const value = Math.min(...late) / Math.min(...early)
  return [{ name: `drawing one of the last of ${PAGES} pages of a list, against one of the first`, value, limit: 1.5, unit: 'times' }]
}
