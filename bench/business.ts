/*
 * Times the switch between two sections of the business tab while one holds a long list. The sales
 * go into the server's company before any page loads, and the same pages are tapped there and then
 * back. The reset comes last because later measures use this server too.
 */
import type { startDemo } from '../demo/server'
import { type Figure, median, type Open, tapToFrame } from './browser'
import { growTo } from './list'
import { measureEach, readyPages } from './rounds'

const ROUNDS = 3
const BILLS = 1000

/** Copies of the last sale, all of today. */
function addSales({ demo }: Awaited<ReturnType<typeof startDemo>>) {
  const company = demo.company
  const sale = company.bills.filter(({ billtype, header }) => billtype === 604 && header.status === 20).at(-1)!
  for (let count = 0; count < BILLS; count++) {
    // The header is copied, so each sale gets its own id; the other fields stay shared with the
    // original.
    company.bills.push({ ...sale, header: { ...sale.header, billid: ++company.lastbillid, billcode: `XS-${count}` } })
  }
}

/** From a long list of sales to the purchases, which are drawn for the first time, and back. */
export async function measureBusiness(open: Open, app: Awaited<ReturnType<typeof startDemo>>): Promise<Figure[]> {
  addSales(app)
  const pages = await readyPages(open, ROUNDS, async (page) => {
    await page.goto(app.url)
    await page.locator('.login__demo').click()
    await page.getByRole('button', { name: '业务单据' }).click()
    await page.locator('.x-list').waitFor()
    await growTo(page, BILLS)
  })
  // Without the inert test, a list drawn off screen could end the wait early.
  const section = (place: number) => `.x-pager__page:nth-child(${place}):not([inert]) .x-list`
  const there = await measureEach(pages, page => tapToFrame(page, '采购', section(2)))
  await pages[0]!.waitForTimeout(2000)
  const back = await measureEach(pages, page => tapToFrame(page, '销售', section(1)))
  app.demo.reset()
  // Each page counts with its slower direction: 90 ms there and 120 back give 120.
  return [{ name: `changing the section of the business tab with ${BILLS} sales loaded`, value: median(there.map((time, at) => Math.max(time, back[at]!))), limit: 150, unit: 'ms' }]
}
