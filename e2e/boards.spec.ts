/*
 * Checks the boards of figures against the demo's own books, under the finger and on a second
 * phone. Cards are found by their headings, and the order of the headings on the visible pager
 * page stands for the layout. Expected amounts are computed from the company's bills or from the
 * sale that the test writes, not copied from the screen.
 */
import type { Page } from '@playwright/test'
import { dayText } from '../demo/dates'
import { cents, yuan } from '../demo/money'
import { saleFigures } from '../demo/books/figures'
import { Sale } from '../demo/records/billkinds'
import { button } from './support/controls'
import { centreOf, swipe } from './support/finger'
import { office } from './support/office'
import { expect, signIn, test } from './support/test'

const card = (page: Page, title: string) => page.locator('.board-card', { has: page.getByRole('heading', { name: title }) })

/**
 * Returns only once the first card has an amount, so callers can go on with loaded figures.
 */
async function openBoards(page: Page) {
  await button(page, '经营分析').tap()
  await expect(card(page, '销售汇总')).toContainText('￥')
}

const titles = (page: Page) => page.locator('.x-pager__page:not([aria-hidden]) h2')

test('a new sale counts in the owner\'s figures when the board shows again, and is in the list behind them', async ({ page, demo, baseURL }) => {
  const today = dayText(new Date())
  const { totalmoney } = saleFigures(demo.company.bills, today, today)
  await signIn(page)
  await openBoards(page)
  const summary = card(page, '销售汇总')
  await expect(summary).toContainText(`￥${totalmoney.toFixed(2)}`)
  await expect(page.locator('.trend-chart svg')).toBeVisible()

  // The sale is written past the open page, which has to fetch it when the board is shown again.
  const { trade } = await office(baseURL!, demo.company)
  const { billcode } = await trade(Sale, 321.45)
  await button(page, '首页').tap()
  await button(page, '经营分析').tap()
  // Adds in cents, so that no binary fraction gets in: 1000.10 becomes 100010, plus 32145 is
  // 132155, shown as 1321.55.
  const total = `￥${yuan(cents(totalmoney) + 32145).toFixed(2)}`
  await expect(summary).toContainText(total)
  await summary.getByRole('button', { name: '金额' }).tap()
  await expect(page.getByText('销售经营明细')).toBeVisible()
  await expect(page.getByRole('button', { name: billcode })).toContainText('321.45')
  await expect(page.locator('.x-toolbar:visible')).toContainText(total)
})

test('a swipe changes the board, also when it begins on a chart; a tap on the chart shows its figures', async ({ page }) => {
  await signIn(page)
  await openBoards(page)
  const chart = card(page, '销售趋势').locator('.line-view__plot')
  await chart.tap()
  await expect(chart).toContainText('金额')
  // The height of the chart's centre makes both swipes begin on the chart, where a tap has a
  // meaning of its own.
  const { y } = await centreOf(chart)
  await swipe(page, { x: 340, y }, { x: 60, y })
  await expect(titles(page).first()).toHaveText('收付款分析')
  await swipe(page, { x: 60, y }, { x: 340, y })
  await expect(titles(page).first()).toHaveText('销售汇总')
})

test('another phone shows the boards with the saved layout; a card that failed to load can be loaded again', async ({ page, otherPhone: other }) => {
  await signIn(page)
  await openBoards(page)
  await page.getByRole('tab', { name: '仓库分析' }).tap()
  await expect(titles(page)).toHaveText(['出入库汇总', '仓库余额'])
  await button(page, '看板配置').tap()
  // A card that is hidden and shown again moves to the end, which is why the two titles have
  // changed places below. The third card stays hidden and is missing on the other phone.
  for (const name of ['隐藏出入库汇总', '显示出入库汇总', '隐藏资金余额']) await button(page, name).tap()
  await button(page, '保存').tap()
  await expect(titles(page)).toHaveText(['仓库余额', '出入库汇总'])

  // Only requests that name this one report fail; the other lists pass. The route has to stand
  // before the board is opened.
  await other.route(/getdatalist/, route => route.request().postData()!.includes('kavrens_analysis') ? route.abort() : route.continue())
  await signIn(other)
  await openBoards(other)
  await other.getByRole('tab', { name: '资金利润' }).tap()
  await expect(titles(other)).toHaveText(['收付款分析', '查应收', '查应付', '经营利润'])
  const profit = card(other, '经营利润')
  // Once a neighbouring card has its amount, the missing one here is due to the failed request and
  // not to slow loading.
  await expect(card(other, '查应收')).toContainText('￥')
  await expect(profit).not.toContainText('￥')
  // The block must go before the tap, or the retry would fail as well.
  await other.unrouteAll()
  await profit.getByRole('button', { name: '重试' }).tap()
  await expect(profit).toContainText('￥')
})
