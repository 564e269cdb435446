/*
 * Checks the profit chart, which lies sideways on an upright screen, and the way from a day of the
 * sales statistics to its bills. Expected amounts are worked out from the demo's own bills or read
 * from the tapped card, so none are fixed here.
 */
import { dayText } from '../demo/dates'
import { profitFigures } from '../demo/books/figures'
import { button } from './support/controls'
import { centreOf, finger } from './support/finger'
import { expect, signIn, test } from './support/test'

test('a chart is turned by 90 degrees on an upright screen only, and its table shows the month\'s figures', async ({ page, demo }) => {
  await signIn(page)
  await button(page, '经营分析').tap()
  await page.getByRole('tab', { name: '资金利润' }).tap()
  await page.getByRole('button', { name: '净利润' }).tap()
  const bar = page.locator('.landscape .x-navbar')
  await expect(page.locator('.landscape .line-view')).toBeVisible()
  // The turned title bar runs along the long side of the screen, so its length of 844 is measured
  // as a height.
  expect(await bar.boundingBox()).toMatchObject({ height: 844 })

  const reading = page.locator('.line-view__reading')
  const from = await centreOf(page.locator('.landscape .line-view__plot'))
  // On the turned chart, moving down the screen means moving along the chart's long side.
  const to = { ...from, y: from.y + 200 }
  const touch = await finger(page)
  await touch.down(from)
  await touch.move(from, to)
  await expect(reading).toContainText('净利润')
  // The finger rests before it lifts: otherwise the page would go on scrolling, and the next tap would only stop it.
  await page.waitForTimeout(300)
  await touch.up()
  await expect(reading).toHaveCount(0)

  await button(page, '表格').tap()
  const today = dayText(new Date())
  // The first seven characters of the day are its year and month, so the range runs from the first
  // of this month through today.
  const { saleprofit, feemoney, margin } = profitFigures(demo.company.bills, `${today.slice(0, 7)}-01`, today)
  const cells = page.getByRole('row', { name: today.slice(0, 7) }).getByRole('cell')
  await expect(cells).toHaveText([today.slice(0, 7), ...[saleprofit, feemoney, margin].map(money => money.toFixed(2))])
  await expect(cells.last()).toBeInViewport()

  await page.setViewportSize({ width: 844, height: 390 })
  // The layout follows the new screen size with a delay, so the box is measured until it fits.
  // Unturned, the bar has its 844 as width.
  await expect.poll(() => bar.boundingBox()).toMatchObject({ x: 0, width: 844 })
  await expect(cells.last()).toBeInViewport()
  await page.setViewportSize({ width: 390, height: 844 })
  await button(page, '返回').tap()
  await expect(page.getByRole('button', { name: '净利润' })).toBeVisible()
})

test('a day of the statistics leads to its bills', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=page&view=datasalestatistics&type=0`)
  await button(page, 'datasalestatistics').tap()
  const day = page.locator('.period-card').last()
  // The card's second bold figure must come back as the gross profit of the bills: 12.5 is looked
  // for as ￥12.50毛利.
  const money = await day.locator('b').nth(1).textContent()
  await day.tap()
  await expect(page.getByRole('heading', { name: '销售经营明细' })).toBeVisible()
  await expect(page.locator('.report__totals:visible')).toContainText(`￥${Number(money).toFixed(2)}毛利`)
})
