/*
 * Follows products from their creation or change to the bill, starting each test signed in on the
 * home tab. The tests enter data by form, keypad and scanner, then check the result on the screen
 * or in the demo's company records. Some of them change those records directly, before they open
 * the bill whose goods selector depends on them.
 */
import type { Page } from '@playwright/test'
import { button, type } from './support/controls'
import { CUSTOMER, goods, openBill } from './support/sale'
import { scan, scanIntoField } from './support/scanner'
import { expect, signIn, test } from './support/test'

test.beforeEach(({ page }) => signIn(page))

/** From the home tab, opens a new bill and finds the shovel in its goods selector. */
async function findShovel(page: Page) {
  await openBill(page, '销售', CUSTOMER)
  await page.getByRole('searchbox').fill('折叠铲')
  await page.keyboard.press('Enter')
  return goods(page, '折叠铲')
}

test('a product with two units, a colour and opening stock is created and sold by the box, and shows the stock that is left', async ({ page, demo }) => {
  // Without delivery bills, a sale lowers the stock at once.
  demo.company.settings.EnableReceiveAndDeliveryByEnterprice = false
  await button(page, '商品管理').tap()
  await button(page, '新增商品').tap()
  await page.getByLabel('商品名称').fill('折叠铲')
  await button(page, '单位组').tap()
  await button(page, '确定').tap()
  await button(page, '编辑盒').tap()
  await page.getByLabel('批发价').fill('120')
  await button(page, '确定').tap()
  await button(page, '盒换算率').tap()
  // One box is 10 pieces, which the stock at the end depends on.
  await type(page, '10')
  await button(page, '添加').tap()
  await page.getByPlaceholder('输入', { exact: true }).fill('军绿')
  await page.getByRole('button', { name: '库存期初' }).tap()
  await page.getByText('期初库存为').first().tap()
  await type(page, '24')
  await button(page, '保存').tap()
  // The first save leads from the opening stock back to the product form; without this wait the
  // second tap could hit the same button again.
  await expect(page.getByRole('heading', { name: '新增商品' })).toBeVisible()
  await button(page, '保存').tap()
  await expect(page.getByRole('heading', { name: '商品管理' })).toBeVisible()
  await page.goBack()

  const found = await findShovel(page)
  await expect(found).toContainText('库存24')
  // Each unit has its own button, and the second belongs to the box.
  await found.getByRole('button', { name: '选择规格' }).nth(1).tap()
  const variants = page.getByRole('dialog', { name: '折叠铲' })
  await expect(variants).toContainText('军绿')
  await variants.getByRole('button', { name: '增加' }).tap()
  await variants.getByRole('button', { name: '确定' }).tap()
  await page.locator('.goods-selector-toolbar').getByRole('button', { name: '确定' }).tap()
  // This customer's level pays 95 % of the price.
  await expect(page.locator('.bill-lines .goods__item')).toHaveText([/折叠铲.*军绿.*114.*1盒/])
  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  await page.goBack()
  // One box of 10 has left the 24 pieces of opening stock.
  await expect(await findShovel(page)).toContainText('库存14')
})

test('a product can be created for an unknown barcode, gets a free product code and goes into the bill', async ({ page, demo }) => {
  const barcode = '6920000000012'
  await button(page, '销售').tap()
  await button(page, '扫码').tap()
  await expect(page.getByRole('alert')).toBeVisible()
  await scan(page, barcode)
  await button(page, '添加').tap()
  await expect(page.getByLabel('商品名称')).toHaveValue('碱性电池5号')
  // The code of an existing product is entered on purpose, to bring up the question.
  await page.getByLabel('商品货号').fill(demo.company.goods.at(-1)!.code)
  await button(page, '保存').tap()
  const question = page.getByText('是否根据系统商品最大编号自动加1更新编号')
  await expect(question).toBeVisible()
  await button(page, '确定').tap()
  await expect(question).toBeHidden()
  // Nothing has been saved yet, so the last product is still the one whose code was taken.
  await expect(page.getByLabel('商品货号')).not.toHaveValue(demo.company.goods.at(-1)!.code)
  await button(page, '保存').tap()
  await expect(goods(page, '碱性电池5号')).toBeVisible()
  await type(page, '3')
  await button(page, '确定').tap()
  await expect(page.locator('.bill-lines .goods__item')).toHaveText([/碱性电池5号.*3/])
  // Now the last product is the new one. The barcode stands in the product and in its single unit.
  expect(demo.company.goods.at(-1)).toMatchObject({ barcode, units: [{ barcode }] })
})

test('a code scanned into a barcode field replaces the one that stands there', async ({ page, demo }) => {
  await button(page, '商品管理').tap()
  await page.getByText('羊角锤').tap()
  const own = page.getByLabel('快速添加')
  // The field must hold a code already, or the test could not tell replacing from appending.
  await expect(own).toHaveValue(/^69/)
  await own.tap()
  await scanIntoField(page, '6988888888880')
  await expect(own).toHaveValue('6988888888880')
  await button(page, '编辑盒').tap()
  await page.getByRole('textbox', { name: '单位条码' }).tap()
  await scanIntoField(page, '6977777777770')
  // The scanner's Enter confirms the dialog.
  await expect(page.getByRole('dialog')).toBeHidden()
  await button(page, '保存').tap()
  await button(page, '确定').tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  // The empty object accepts the first unit as it is, but the array must still have exactly two
  // units.
  expect(demo.company.goods.find(({ fullname }) => fullname === '羊角锤')).toMatchObject({ barcode: '6988888888880', units: [{}, { barcode: '6977777777770' }] })
})

test('if no product is in stock, a sale offers to change the filter, not to create products', async ({ page, demo: { company } }) => {
  // Stock comes from bills and from opening stock, so both are emptied.
  company.bills = []
  for (const record of company.goods) record.initstock = []
  await openBill(page, '销售', CUSTOMER)
  await expect(button(page, '只看有货的商品，去筛选')).toBeVisible()
  // This one is in the title bar.
  await expect(button(page, '新增商品')).toHaveCount(1)
})
