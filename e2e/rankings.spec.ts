/*
 * Follows the sales rankings through the app and compares their figures with the demo company's
 * own bills. The first test carries the top value from the board to the full ranking and its list,
 * then filters by one customer and recomputes the total from the stored bills. The second opens a
 * ranking directly for a period without rows and compares its two forms.
 */
import { dayText } from '../demo/dates'
import { Sale } from '../demo/records/billkinds'
import { postedBetween } from '../demo/records/bills'
import { saleTypes, tradedLines, turnover } from '../demo/books/turnover'
import { button } from './support/controls'
import { dealer, office } from './support/office'
import { CUSTOMER } from './support/sale'
import { expect, signIn, test } from './support/test'

declare const openView: (name: string, data: object) => void

test('the sales board leads to the ranking of products, which can be filtered by customer', async ({ page, demo, baseURL }) => {
  await (await office(baseURL!, demo.company)).trade(Sale, 321.45)
  await signIn(page)
  await button(page, '经营分析').tap()
  const board = page.locator('.board-card', { has: page.getByRole('heading', { name: '销售-商品排行' }) })
  await board.getByRole('button', { name: '本月' }).tap()
  // Kept as text, so that the same wording is looked for in the full ranking and again in the
  // list.
  const first = await board.locator('.ranking__value').first().textContent()
  await board.getByRole('button', { name: '查看完整排行' }).tap()

  const ranking = page.locator('.x-page', { has: page.getByText('销售-商品分析') }).last()
  await expect(ranking.locator('.ranking__value').first()).toContainText(first!)
  const totals = ranking.locator('.report__totals')

  await button(page, '看列表').tap()
  await expect(ranking.locator('.report__count').first()).toContainText(first!)
  await button(page, '筛选').tap()
  await page.getByRole('button', { name: '客户 选择客户' }).tap()
  await page.getByRole('searchbox', { name: '客户搜索' }).fill(CUSTOMER)
  await button(page, '搜索').last().tap()
  await page.getByRole('button', { name: CUSTOMER }).tap()
  await button(page, '确认').tap()
  const { did } = dealer(demo.company, CUSTOMER)
  // The period starts on the first day of the current month, to match the tap on 本月: 2001-01-02
  // would be cut to 2001-01 and become 2001-01-01.
  const { money } = turnover(tradedLines(postedBetween(demo.company.bills, saleTypes, `${dayText(new Date()).slice(0, 7)}-01`).filter(({ header }) => header.did === did)))
  await expect(totals).toContainText(`￥${money.toFixed(2)}`)
})

test('without rows, the list of customers still shows totals, and the ranking doesn\'t', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=page`)
  await expect(page.locator('.x-form__row')).toBeVisible()
  await page.evaluate(() => openView('customerranking', { pagename: 'customer', begindate: '2001-01-01', enddate: '2001-01-02' }))
  await expect(page.getByText('暂无数据')).toBeVisible()
  // The wait for 暂无数据 has to come first, because a count of 0 would also hold while the page is
  // still loading.
  await expect(page.locator('.report__totals')).toHaveCount(0)
  await button(page, '看列表').tap()
  await expect(page.locator('.report__totals')).toContainText('金额￥0')
})
