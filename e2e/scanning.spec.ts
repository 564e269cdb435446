/*
 * Tests scanning with a simulated camera, with a simulated scanner that types, and with a code
 * entered by hand. Chromium plays a film file as its camera; the file is written before each test
 * with the hammer's barcode, and some tests overwrite it before they open the camera. The barcodes
 * in codes are read from the demo's products and shared by the tests. Tests that don't grant the
 * camera permission expect an alert first and then work with the typed codes alone.
 */
import { rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findWholeChromium } from '../scripts/chromium.mjs'
import { barcodeFilm } from './support/camera'
import { button, type } from './support/controls'
import { CUSTOMER, goods, openBill } from './support/sale'
import { scan, scanIntoField } from './support/scanner'
import { expect, signIn, test } from './support/test'

/**
 * The process number keeps workers that run at the same time from overwriting each other's film.
 */
const film = join(tmpdir(), `tallyfen-camera-${process.pid}.y4m`)

test.use({
  launchOptions: async ({ launchOptions }, use) => {
    // The last argument sends shop.test to this machine, which gives the same service a second
    // host name for the test without https.
    const args = ['--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${film}`, '--host-resolver-rules=MAP shop.test 127.0.0.1']
    await use({ ...launchOptions, executablePath: findWholeChromium(), args: [...launchOptions.args!, ...args] })
    // Runs once the browser options are no longer in use; force keeps a missing file from being an
    // error.
    rmSync(film, { force: true })
  },
})

/** The barcodes of a hammer, of a box of hammers and of a screwdriver. */
let codes: { piece: string, box: string, screwdriver: string }

test.beforeEach(({ demo }) => {
  const rows = demo.company.goods
  // Relies on the order of the units: the hammer's first unit is the piece and its second the box.
  const [hammer, screwdriver] = ['羊角锤', '十字螺丝刀'].map(name => rows.find(({ fullname }) => fullname === name)!.units.map(({ barcode }) => barcode))
  codes = { piece: hammer![0]!, box: hammer![1]!, screwdriver: screwdriver![0]! }
  writeFileSync(film, barcodeFilm(codes.piece))
})

test('the camera finds the product in view, and a sale can begin with it', async ({ page, context }) => {
  await context.grantPermissions(['camera'])
  await signIn(page)
  await button(page, '扫描').tap()
  await expect(goods(page, '羊角锤')).toContainText('把')
  const picture = await page.locator('video').elementHandle()
  await button(page, '销售').tap()
  await expect(page.getByRole('button', { name: '打开羊角锤' })).toHaveCount(1)
  // A picture that keeps its camera keeps the whole page in the phone's memory.
  expect(await picture!.evaluate(video => (video as HTMLVideoElement).srcObject)).toBeNull()
})

test('a quantity can be typed to the end while the camera sees the product again, which counts after that', async ({ page, context }) => {
  writeFileSync(film, barcodeFilm(codes.piece, 30))
  await context.grantPermissions(['camera'])
  await signIn(page)
  await button(page, '销售').tap()
  await button(page, '扫码').tap()
  const keyboard = page.getByRole('group', { name: '数字键盘' })
  // The camera goes on counting after the test's last tap, so each quantity is noted when it shows.
  const quantity = await page.locator('.x-numbox__value').elementHandle()
  const shown = await quantity!.evaluateHandle((box) => {
    const seen: (string | null)[] = []
    // Notes each new text of the box, so a quantity that shows only briefly is not lost between
    // two polls.
    new MutationObserver(() => seen.push(box.textContent)).observe(box, { childList: true, characterData: true, subtree: true })
    return seen
  })
  await keyboard.getByRole('button', { name: '1', exact: true }).tap()
  // Meanwhile the film hides the barcode and shows it again.
  await page.waitForTimeout(2500)
  await keyboard.getByText('2', { exact: true }).tap()
  await keyboard.getByRole('button', { name: '完成', exact: true }).tap()
  // Typing 1 over a shown 1 may change nothing, hence the optional first entry. Then 12 has to
  // follow directly, which fails if the camera counted during the pause, and 13 is the first count
  // after 完成. Later counts may come after it.
  await expect.poll(async () => (await shown.jsonValue()).join()).toMatch(/^(1,)?12,13\b/)
})

test('a product created for an unknown barcode counts once, though the camera still sees the barcode', async ({ page, context, demo }) => {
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
  // Time for the camera to read the barcode again.
  await page.waitForTimeout(1500)
  await expect(page.locator('.x-numbox__value')).toHaveText('1')
  // The product was created with the scanned barcode, though the test typed nothing but its name.
  expect(demo.company.goods.at(-1)).toMatchObject({ barcode: '6901234567892' })
})

test('barcodes scanned faster than the service answers go into the bill in their order, also without a camera', async ({ page }) => {
  await signIn(page)
  await button(page, '销售').tap()
  await button(page, '扫码').tap()
  await expect(page.getByRole('alert')).toContainText('没有相机权限')

  let wait = 600
  await page.route('**/api.qx?*Barcodes*', async (route) => {
    // The delays shrink with each request, to 450, 300, 150 and 0 milliseconds. If the page sent
    // them together and took the answers as they came, the order would be turned round.
    await new Promise(resolve => setTimeout(resolve, wait -= 150))
    await route.continue()
  })
  for (const code of [codes.piece, codes.box, codes.piece, codes.screwdriver]) await scan(page, code)
  // The product scanned last stands on top. Scanning the piece again raises it to 2 and moves it
  // above the box, so piece, box, piece, screwdriver ends as screwdriver 1, piece 2, box 1.
  await expect(page.getByRole('article')).toHaveText([/十字螺丝刀/, /羊角锤.*把/, /羊角锤.*盒/])
  await expect(page.locator('.x-numbox__value')).toHaveText(['1', '2', '1'])

  // The keyboard is open for the quantity of the product scanned last.
  const keyboard = page.getByRole('group', { name: '数字键盘' })
  await keyboard.getByText('7', { exact: true }).tap()
  await scan(page, codes.box)
  // The 7 belongs to the screwdriver, which was on top while it was typed. The box scanned next
  // goes to the top with 2.
  await expect(page.locator('.x-numbox__value')).toHaveText(['2', '7', '2'])
  await keyboard.getByRole('button', { name: '完成', exact: true }).tap()
  await button(page, '确定').tap()
  // The bill lists the products in the order of their first scan, unlike the scanning page.
  await expect(page.locator('.bill-lines .goods__item')).toHaveText([/羊角锤.*2把/, /羊角锤.*2盒/, /十字螺丝刀.*7把/])
})

test('a short code from a slow scanner is no quantity, and a quantity that is typed quickly is no code', async ({ page, demo }) => {
  // Replaced in the demo's data, so that a code of six digits is known, short enough to be taken
  // for a quantity.
  demo.company.goods.find(({ fullname }) => fullname === '十字螺丝刀')!.units[0]!.barcode = '100305'
  await signIn(page)
  await button(page, '销售').tap()
  await button(page, '扫码').tap()
  await expect(page.getByRole('alert')).toBeVisible()
  await scan(page, codes.piece)
  await expect(page.getByRole('group', { name: '数字键盘' })).toBeFocused()
  await scanIntoField(page, '100305', 50)
  // Had the digits been typed as a quantity, there would be one product with 100305 instead of two
  // with 1.
  await expect(page.locator('.x-numbox__value')).toHaveText(['1', '1'])
  // A pause between the two inputs, so that 1200 doesn't follow directly on the scanned code.
  await page.waitForTimeout(500)
  await scanIntoField(page, '1200', 60)
  await expect(page.locator('.x-numbox__value')).toHaveText(['1200', '1'])
})

test('a typed 1 ticks its colour or size; "完成" with nothing typed doesn\'t', async ({ page, demo }) => {
  await signIn(page)
  await button(page, '销售').tap()
  await button(page, '扫码').tap()
  await expect(page.getByRole('alert')).toBeVisible()
  await scan(page, demo.company.goods.find(({ deal1s }) => deal1s.length > 1)!.barcode)
  await type(page, '')
  await page.locator('.x-numbox__value').nth(1).tap()
  await type(page, '1')
  await expect(page.getByRole('checkbox').nth(1)).toBeChecked()
  // Only the box with the typed 1 is ticked; the first one, finished with nothing typed, has
  // stayed empty.
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1)

  // A tap on the box ends the typing, too.
  const third = page.getByRole('checkbox').nth(2)
  await page.locator('.x-numbox__value').nth(2).tap()
  await type(page, '3', '')
  // This tap ends the typing of 3, which ticks the box. It must not untick the box in the same
  // move; the next tap, with no typing under way, does.
  await third.tap()
  await expect(third).toBeChecked()
  await expect(page.locator('.x-numbox__value').nth(2)).toHaveText('3')
  await third.tap()
  await expect(third).not.toBeChecked()
})

test('a barcode scanned into a remark adds its product to the bill; one scanned into the search of the goods selector replaces the searched text', async ({ page }) => {
  await signIn(page)
  await openBill(page, '销售', CUSTOMER)
  const search = page.getByPlaceholder('商品', { exact: true })
  await search.tap()
  await scanIntoField(page, codes.screwdriver)
  await expect(page.getByRole('article')).toHaveText([/十字螺丝刀/])
  await scanIntoField(page, codes.piece)
  await expect(page.getByRole('article')).toHaveText([/羊角锤/])
  // The field holds the second code alone, not both joined together.
  await expect(search).toHaveValue(codes.piece)
  await page.goBack()

  await scan(page, codes.piece)
  await page.getByRole('button', { name: '打开羊角锤' }).tap()
  const remark = page.getByLabel('备注:')
  await remark.fill('送货')
  await scanIntoField(page, codes.screwdriver)
  await expect(page.locator('.bill-lines .goods__item')).toHaveText([/羊角锤/, /十字螺丝刀/])
  // The code reached the field as typed keys, but nothing of it may remain in the remark.
  await expect(remark).toHaveValue('送货')
})

test('a barcode scanned into a search bar replaces the one before', async ({ page }) => {
  await signIn(page)
  await button(page, '查库存').tap()
  await expect(page.getByRole('article').first()).toBeVisible()
  for (const [code, name] of [[codes.piece, '羊角锤'], [codes.screwdriver, '十字螺丝刀']] as const) {
    await button(page, '搜索').tap()
    // The keys go to whatever has the focus, so scanning has to wait for the search field.
    await expect(page.getByRole('searchbox').last()).toBeFocused()
    await scanIntoField(page, code)
    await expect(page.getByRole('article')).toHaveText([new RegExp(name)])
  }
})

test('without https the camera is not available, but a barcode can be typed', async ({ page, baseURL }) => {
  // Browsers treat localhost as secure even over http, and so allow the camera there. Another host
  // name over http loses that exception.
  await page.goto(baseURL!.replace('localhost', 'shop.test'))
  await button(page, '体验一下').tap()
  await button(page, '扫描').tap()
  await expect(page.getByRole('alert')).toContainText('不是 https')
  await button(page, '输入条形码').tap()
  // The spaces around the code check that they are ignored.
  await page.getByRole('textbox', { name: '请输入条码' }).fill(` ${codes.piece} `)
  await page.keyboard.press('Enter')
  await expect(goods(page, '羊角锤')).toBeVisible()
})
