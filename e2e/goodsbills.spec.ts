import type { Page } from '@playwright/test'
import { balances } from '../demo/records/arrears'
import type { Company } from '../demo/records/company'
import { Ledger } from '../demo/records/ledger'
import { STARTING_PROFILE } from '../demo/records/start'
import { button, CUSTOMER, money, startBill, startSale } from './support/sale'
import { expect, signIn, test } from './support/test'

const SUPPLIER = '永康市力耐德工具有限公司'

/** How the stock of hammers and what is owed with the dealer, in cents, have moved since. */
function follow(company: Company, dealer: string) {
  const { gid } = company.goods.find(row => row.fullname === '羊角锤')!
  const { did } = company.dealers.find(row => row.fullname === dealer)!
  const figures = () => [new Ledger(company).stock({ gid }, 1).book, Math.round(balances(company).get(did)! * 100)]
  const before = figures()
  return () => figures().map((figure, at) => figure - before[at]!)
}

async function type(page: Page, figure: string) {
  const keyboard = page.getByRole('group', { name: '数字键盘' })
  for (const digit of figure) await keyboard.getByText(digit, { exact: true }).tap()
  await keyboard.getByRole('button', { name: '完成', exact: true }).tap()
}

async function choose(page: Page, action: string) {
  await button(page, '菜单').tap()
  await button(page, action).last().tap()
}

test('a sale with a discount and fees is submitted, changed, copied and called off; stock and balance follow', async ({ page, demo }) => {
  test.slow()
  const company = demo.state.companies.get(STARTING_PROFILE)!
  const moved = follow(company, CUSTOMER)
  await signIn(page)
  await startSale(page)
  await page.getByRole('button', { name: '优惠' }).tap()
  await type(page, '1.67')
  await page.getByRole('button', { name: '其它费用' }).tap()
  await page.getByText('买家承担').tap()
  await page.getByRole('button', { name: '选择费用' }).tap()
  await page.locator('.van-picker__confirm').last().tap()
  await page.getByRole('button', { name: '费用金额' }).tap()
  await type(page, '8')
  await button(page, '完成').tap()
  await expect(money(page, '金额:')).toHaveText('金额:￥138.00')

  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  expect(moved()).toEqual([-7, 13800])

  await choose(page, '编辑')
  await page.getByRole('button', { name: '打开羊角锤' }).last().tap()
  await button(page, '增加').tap()
  await button(page, '确定').tap()
  await expect(money(page, '金额:')).toHaveText('金额:￥252.53')
  await button(page, '提单').tap()
  await expect(page.getByText('单据修改成功')).toBeVisible()
  expect(moved()).toEqual([-13, 25253])

  await choose(page, '复制')
  await expect(button(page, '存草稿')).toBeVisible()
  await choose(page, '删除')
  await page.locator('.van-dialog').getByRole('button', { name: '确定' }).tap()
  await expect(button(page, '销售')).toBeVisible()
  expect(moved()).toEqual([-13, 25253])
})

test('a refused price is asked about, and however often a button is tapped there is one bill', async ({ page, demo }) => {
  const company = demo.state.companies.get(STARTING_PROFILE)!
  const before = company.bills.length
  await signIn(page)
  await startSale(page)
  await page.getByRole('button', { name: '打开羊角锤' }).first().tap()
  await page.getByRole('button', { name: '单价' }).last().tap()
  await type(page, '0')
  await button(page, '确定').tap()

  await page.route('**/api.qx?*', async (route) => {
    await new Promise(resolve => setTimeout(resolve, 300))
    await route.continue()
  })
  await button(page, '提单').dblclick()
  const question = page.locator('.van-dialog')
  await expect(question).toContainText('1.羊角锤')
  await question.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  await expect(button(page, '菜单')).toBeVisible()
  expect(company.bills.length).toBe(before + 1)
})

for (const [tile, dealer, stock] of [['销售', CUSTOMER, -1], ['采购', SUPPLIER, 1]] as const) {
  test(`${tile}: one of the goods comes back by a return that is linked to its bill`, async ({ page, demo }) => {
    const moved = follow(demo.state.companies.get(STARTING_PROFILE)!, dealer)
    await signIn(page)
    await startBill(page, tile, dealer)
    await button(page, '提单').tap()
    await expect(button(page, '菜单')).toBeVisible()
    const [, owed] = moved()

    await choose(page, '退货')
    await expect(page.getByText(/^关联/)).toBeVisible()
    await page.getByRole('button', { name: '删除' }).nth(2).tap()
    await page.locator('.van-dialog').getByRole('button', { name: '确定' }).tap()
    await expect(page.getByText('总数：1')).toBeVisible()
    const back = Number((await money(page, '金额:').last().innerText()).replace(/[^\d.]/g, ''))
    await button(page, '提单').tap()
    await expect(page.getByText('总数：2')).toBeVisible()
    expect(moved()).toEqual([stock, owed! - Math.round(back * 100)])
  })
}
