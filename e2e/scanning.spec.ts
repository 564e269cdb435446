import { rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findWholeChromium } from '../scripts/chromium.mjs'
import { barcodeFilm } from './support/camera'
import { button } from './support/controls'
import { CUSTOMER, goods, openBill } from './support/sale'
import { scan } from './support/scanner'
import { expect, signIn, test } from './support/test'

const film = join(tmpdir(), `tallyfen-camera-${process.pid}.y4m`)

test.use({
  launchOptions: async ({ launchOptions }, use) => {
    const args = ['--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${film}`, '--host-resolver-rules=MAP shop.test 127.0.0.1']
    await use({ ...launchOptions, executablePath: findWholeChromium(), args: [...launchOptions.args!, ...args] })
    rmSync(film, { force: true })
  },
})

/** The barcodes of hammers, by the piece and by the box, and of coats, which name no size. */
let codes: { piece: string, box: string, screwdriver: string }

test.beforeEach(({ demo }) => {
  const rows = demo.company.goods
  const [hammer, screwdriver] = ['羊角锤', '十字螺丝刀'].map(name => rows.find(({ fullname }) => fullname === name)!.units.map(({ barcode }) => barcode))
  codes = { piece: hammer![0]!, box: hammer![1]!, screwdriver: screwdriver![0]! }
  writeFileSync(film, barcodeFilm(codes.piece))
})

test('the camera finds the goods in view, and a sale begins with them', async ({ page, context }) => {
  await context.grantPermissions(['camera'])
  await signIn(page)
  await button(page, '扫描').tap()
  await expect(goods(page, '羊角锤')).toContainText('把')
  await button(page, '销售').tap()
  await expect(page.getByRole('button', { name: '打开羊角锤' })).toHaveCount(1)
})

test('a quantity typed before the camera is taken whole, whatever comes into view meanwhile', async ({ page, context }) => {
  writeFileSync(film, barcodeFilm(codes.piece, 30))
  await context.grantPermissions(['camera'])
  await signIn(page)
  await button(page, '销售').tap()
  await button(page, '扫码').tap()
  const keyboard = page.getByRole('group', { name: '数字键盘' })
  await keyboard.getByRole('button', { name: '1', exact: true }).tap()
  // Meanwhile the hammer has gone and come again.
  await page.waitForTimeout(2500)
  await keyboard.getByText('2', { exact: true }).tap()
  await keyboard.getByRole('button', { name: '完成', exact: true }).tap()
  await expect(page.locator('.x-numbox__value')).toHaveText('12')
  await expect(page.locator('.x-numbox__value')).toHaveText('13')
})

test('goods created for an unknown code count once, though the camera still sees it', async ({ page, context, demo }) => {
  writeFileSync(film, barcodeFilm('6901234567892'))
  await context.grantPermissions(['camera'])
  await signIn(page)
  await button(page, '销售').tap()
  await button(page, '扫码').tap()
  await button(page, '添加').tap()
  await page.getByLabel('商品名称').fill('保温杯')
  await button(page, '保存').tap()
  await expect(goods(page, '保温杯')).toBeVisible()
  await expect(page.locator('.scan-view__frame--reading')).toBeVisible()
  await page.waitForTimeout(1500)
  await expect(page.locator('.x-numbox__value')).toHaveText('1')
  expect(demo.company.goods.at(-1)).toMatchObject({ barcode: '6901234567892' })
})

test('codes scanned faster than the service answers fill the bill in their order, without a camera too', async ({ page }) => {
  await signIn(page)
  await button(page, '销售').tap()
  await button(page, '扫码').tap()
  await expect(page.getByRole('alert')).toContainText('没有相机权限')

  let wait = 600
  await page.route('**/api.qx?*Barcodes*', async (route) => {
    await new Promise(resolve => setTimeout(resolve, wait -= 150))
    await route.continue()
  })
  for (const code of [codes.piece, codes.box, codes.piece, codes.screwdriver]) await scan(page, code)
  await expect(page.getByRole('article')).toHaveText([/十字螺丝刀/, /羊角锤.*把/, /羊角锤.*盒/])
  await expect(page.locator('.x-numbox__value')).toHaveText(['1', '2', '1'])

  // The keyboard stands open for the quantity of the latest.
  const keyboard = page.getByRole('group', { name: '数字键盘' })
  await keyboard.getByText('7', { exact: true }).tap()
  await scan(page, codes.box)
  await expect(page.locator('.x-numbox__value')).toHaveText(['2', '7', '2'])
  await keyboard.getByRole('button', { name: '完成', exact: true }).tap()
  await button(page, '确定').tap()
  await expect(page.locator('.bill-lines .goods__item')).toHaveText([/羊角锤.*2把/, /羊角锤.*2盒/, /十字螺丝刀.*7把/])
})

test('a scanner that types into a remark adds its goods, and the latest code is searched where goods are chosen', async ({ page }) => {
  const type = async (code: string) => {
    await page.keyboard.type(code)
    await page.keyboard.press('Enter')
  }
  await signIn(page)
  await openBill(page, '销售', CUSTOMER)
  const search = page.getByPlaceholder('商品', { exact: true })
  await search.tap()
  await type(codes.screwdriver)
  await expect(page.getByRole('article')).toHaveText([/十字螺丝刀/])
  await type(codes.piece)
  await expect(page.getByRole('article')).toHaveText([/羊角锤/])
  await expect(search).toHaveValue(codes.piece)
  await page.goBack()

  await scan(page, codes.piece)
  await page.getByRole('button', { name: '打开羊角锤' }).tap()
  const remark = page.getByLabel('备注:')
  await remark.fill('送货')
  await type(codes.screwdriver)
  await expect(page.locator('.bill-lines .goods__item')).toHaveText([/羊角锤/, /十字螺丝刀/])
  await expect(remark).toHaveValue('送货')
})

test('a code scanned into a search replaces the one before', async ({ page }) => {
  await signIn(page)
  await button(page, '查库存').tap()
  await expect(page.getByRole('article').first()).toBeVisible()
  for (const [code, name] of [[codes.piece, '羊角锤'], [codes.screwdriver, '十字螺丝刀']] as const) {
    await button(page, '搜索').tap()
    await expect(page.getByRole('searchbox').last()).toBeFocused()
    await page.keyboard.type(code)
    await page.keyboard.press('Enter')
    await expect(page.getByRole('article')).toHaveText([new RegExp(name)])
  }
})

test('an insecure address leaves typing', async ({ page, baseURL }) => {
  await page.goto(baseURL!.replace('localhost', 'shop.test'))
  await button(page, '体验一下').tap()
  await button(page, '扫描').tap()
  await expect(page.getByRole('alert')).toContainText('不是 https')
  await button(page, '输入条形码').tap()
  await page.getByRole('textbox', { name: '请输入条码' }).fill(` ${codes.piece} `)
  await page.keyboard.press('Enter')
  await expect(goods(page, '羊角锤')).toBeVisible()
})
