/*
 * Posts transfers and stock counts through the app and compares the stock after each step with the
 * figures taken at the start. The stock is worked out by a new ledger at each call, so it reflects
 * the company's records at that moment. Within a test, the steps of posting, changing and deleting
 * build on one another and cannot be reordered.
 */
import type { Page } from '@playwright/test'
import type { Company } from '../demo/records/company'
import { Ledger } from '../demo/books/ledger'
import { button, type } from './support/controls'
import { choose, goods } from './support/sale'
import { scan } from './support/scanner'
import { expect, signIn, test } from './support/test'

/**
 * The `sid` of 总仓 and that of 门市部.
 */
const [MAIN, SHOP] = [1, 2]

/** The stock of a product in the two stores. */
const stockOf = (company: Company, name: string) => {
  // The name must match in full: for an unknown one, `find` gives undefined and taking `gid` from
  // it throws.
  const { gid } = company.goods.find(({ fullname }) => fullname === name)!
  return [MAIN, SHOP].map(sid => new Ledger(company).stock({ gid }, sid).shelf)
}

async function open(page: Page, menu: string) {
  await signIn(page)
  await button(page, '更多').tap()
  await button(page, menu).tap()
}

/**
 * `row` may be just a part of the button's name, which can also hold the chosen value, while
 * `store` must match exactly.
 */
async function chooseStore(page: Page, row: string, store: string) {
  await page.getByRole('button', { name: row }).tap()
  await button(page, store).tap()
}

test('a transfer moves stock to the other store, and deleting the transfer moves it back', async ({ page, demo }) => {
  const { company } = demo
  // With 20 and 5 at the start, the transfer of six must give 14 and 11, and its deletion 20 and 5
  // again.
  const [main, shop] = stockOf(company, '羊角锤') as [number, number]
  await open(page, '商品调拨')
  await chooseStore(page, '调出仓库', '总仓')
  await chooseStore(page, '调入仓库', '门市部')
  await button(page, '选择商品').tap()
  // One box of six.
  await goods(page, '羊角锤').getByRole('button', { name: '增加' }).last().tap()
  await button(page, '确定').tap()
  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  expect(stockOf(company, '羊角锤')).toEqual([main - 6, shop + 6])

  await button(page, '返回').tap()
  await button(page, '返回').tap()
  await button(page, '查库存').tap()
  await page.getByRole('article').filter({ hasText: '羊角锤' }).getByRole('button', { name: '分布' }).tap()
  // The last page is the one on top. The app's own stock report has to show the same figure as the
  // ledger.
  await expect(page.locator('.x-page').last()).toContainText(new RegExp(`门市部.*${shop + 6}`))
  await button(page, '返回').tap()
  await button(page, '返回').tap()

  await button(page, '更多').tap()
  await button(page, '商品调拨').tap()
  await button(page, '历史').tap()
  await page.locator('.report__count').first().tap()
  await choose(page, '删除')
  await page.locator('.van-dialog').getByRole('button', { name: '确定' }).tap()
  // The stock below is read once, without retrying, so a sign on the page that the deletion is
  // done has to be awaited first.
  await expect(page.getByText('笔数:')).toBeVisible()
  expect(stockOf(company, '羊角锤')).toEqual([main, shop])
})

test('a count with gains and losses is posted, changed and deleted, and the stock follows each time', async ({ page, demo }) => {
  const { company } = demo
  const names = ['羊角锤', '十字螺丝刀']
  const shop = () => names.map(name => stockOf(company, name)[1]!)
  const [hammers, drivers] = shop() as [number, number]
  const barcodes = names.map(name => company.goods.find(({ fullname }) => fullname === name)!.units[0]!.barcode)

  await open(page, '商品盘点')
  await chooseStore(page, '请选择盘点仓库', '门市部')
  await button(page, '扫码').tap()
  await expect(button(page, '输入条形码')).toBeVisible()
  // What is typed is the stock found, not the difference. The index pairs each figure with its
  // barcode: 0 for the hammers, 1 for the screwdrivers.
  for (const [at, qty] of [hammers + 2, drivers - 3].entries()) {
    await scan(page, barcodes[at]!)
    await type(page, String(qty))
  }
  await button(page, '确定').tap()
  // Gains and losses are summed apart: 2 hammers more and 3 screwdrivers fewer do not make up for
  // each other.
  await expect(page.locator('.number-row')).toHaveText('盘盈数 2盘亏数 3')
  await button(page, '记账').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  expect(shop()).toEqual([hammers + 2, drivers - 3])

  await choose(page, '编辑')
  await page.locator('.goods__item').filter({ hasText: '羊角锤' }).locator('.stock-line__qty').tap()
  // The empty last argument presses no closing key, so the keyboard is still open for the back
  // key.
  await type(page, String(hammers - 1), '')
  // The back key closes the keyboard, and the typed count stays.
  await page.goBack()
  // The losses are 1 + 3 = 4, counted from the stock before the bill was first posted. Counted
  // from the posted stock, the hammers alone would be short by 3.
  await expect(page.locator('.number-row')).toHaveText('盘盈数 0盘亏数 4')
  await button(page, '记账').tap()
  await expect(page.getByText('单据修改成功')).toBeVisible()
  expect(shop()).toEqual([hammers - 1, drivers - 3])

  await choose(page, '删除')
  await page.locator('.van-dialog').getByRole('button', { name: '确定' }).tap()
  await expect(button(page, '商品盘点')).toBeVisible()
  expect(shop()).toEqual([hammers, drivers])
})
