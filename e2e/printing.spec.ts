/*
 * Sets up printing and then uses it, once through the settings pages and once with a sale. The
 * first test stores a printer and looks at the preview for a paper width. The second writes the
 * same settings straight into the company, prints a bill, and opens its shared link in a browser
 * that isn't signed in.
 */
import { button, type } from './support/controls'
import { choose, CUSTOMER, startSale } from './support/sale'
import { expect, signIn, test } from './support/test'

const PRINTER = '佳博 GP-80 小票机'

test('the company chooses its desktop printer and its paper', async ({ page, demo }) => {
  await signIn(page)
  await button(page, '设置').tap()
  await button(page, '打印设置').tap()
  await page.getByRole('switch', { name: '直接打印' }).tap()
  await page.getByRole('switch', { name: '远程打印' }).tap()
  await page.getByRole('button', { name: '打印点名称' }).tap()
  await page.locator('.van-picker-column__item').filter({ hasText: PRINTER }).tap()
  await button(page, '确定').tap()
  await button(page, '保存').tap()
  await expect(page.getByText('保存成功!')).toBeVisible()
  const { settings } = demo.company
  expect(settings).toMatchObject({ IsSelectConfig: true, RemotePrint: true, RemotePrintPoint: PRINTER })

  await button(page, '销售单打印设置').tap()
  await button(page, '80mm').tap()
  await button(page, '打印预览').tap()
  const picture = page.locator('.van-image-preview img')
  // An image has a width of 0 until it is loaded, so the width is asked for repeatedly.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(302)
})

test('a bill prints on the company\'s printer, and its shared link shows it to anybody', async ({ page, context, browser, demo }) => {
  // The shared link is only put on the clipboard, and the test has to read it from there.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const { settings } = demo.company
  Object.assign(settings, { IsSelectConfig: true, RemotePrint: true, RemotePrintPoint: PRINTER })
  await signIn(page)
  await startSale(page)
  await button(page, '提单').tap()
  await button(page, '打印').tap()
  await expect(page.getByText(`已在“${PRINTER}”上打印`)).toBeVisible()

  await button(page, '分享').tap()
  await expect(page.getByText('链接已复制，可以粘贴发送')).toBeVisible()
  const link = await page.evaluate(() => navigator.clipboard.readText())
  expect(link).toMatch(/\/print\/ticket\?accesstoken=\w+$/)
  // A new context has no cookies or storage of the first one, so the link alone must show the
  // bill.
  const customer = await (await browser.newContext()).newPage()
  await customer.goto(link)
  await expect(customer.getByRole('img', { name: '销售单' })).toContainText(CUSTOMER)
  await expect(customer.getByRole('img', { name: '销售单' })).toContainText('￥131.67')
  // Replaces the token at the end of the link and keeps the rest. An unknown token must show no
  // bill.
  await customer.goto(link.replace(/\w+$/, 'guessed'))
  await expect(customer.getByText('链接已失效')).toBeVisible()
  await customer.context().close()

  await choose(page, '编辑')
  await page.getByRole('button', { name: '优惠' }).tap()
  await type(page, '1')
  await button(page, '分享').tap()
  // The discount of 1 isn't saved yet, so the dialog says that the link shows the bill as it was
  // before.
  await expect(page.locator('.van-dialog')).toContainText('分享的是修改前的单据')
})
