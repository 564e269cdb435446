import { dayText } from '../demo/dates'
import { postedBetween } from '../demo/records/bills'
import { saleTypes, tradedLines, turnover } from '../demo/books/turnover'
import { button } from './support/controls'
import { dealer, office } from './support/office'
import { CUSTOMER } from './support/sale'
import { expect, signIn, test } from './support/test'

test('from the sales board to the ranking of goods, and to what one customer took', async ({ page, demo, baseURL }) => {
  await (await office(baseURL!, demo.company)).trade(604, 321.45)
  await signIn(page)
  await button(page, '经营分析').tap()
  const board = page.locator('.board-card', { has: page.getByRole('heading', { name: '销售-商品排行' }) })
  await board.getByRole('button', { name: '本月' }).tap()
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
  const { money } = turnover(tradedLines(postedBetween(demo.company.bills, saleTypes, `${dayText(new Date()).slice(0, 7)}-01`).filter(({ header }) => header.did === did)))
  await expect(totals).toContainText(`￥${money.toFixed(2)}`)
})
