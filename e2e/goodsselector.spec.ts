/*
 * Exercises the goods selector of the gallery's pages-selectors entry. Products are picked across
 * categories and a search, and the selector must keep them until 确定 hands them back as JSON in the
 * entry's row. The second test checks that going back closes one layer at a time and does not drop
 * the choice without a question.
 */
import type { Page } from '@playwright/test'
import { goods } from './support/sale'
import { expect, test } from './support/test'

/**
 * Limited to the keypad, as the steppers have buttons named by digits too.
 */
const key = (page: Page, name: string) => page.getByRole('group', { name: '数字键盘' }).getByRole('button', { name, exact: true })
const category = (page: Page, name: string) => page.getByRole('navigation', { name: '商品分类' }).getByRole('button', { name })

async function open(page: Page, url: string) {
  await page.goto(`${url}/?only=pages-selectors`)
  await page.getByRole('button', { name: 'goods', exact: true }).tap()
  await expect(goods(page, '羊角锤')).toBeVisible()
}

test('products chosen in several categories and searches are handed back with their units, variants and quantities', async ({ page, gallery }) => {
  await open(page, gallery.url)
  const toolbar = page.locator('.goods-selector-toolbar')

  // One piece by the stepper, twelve boxes by the keyboard.
  await goods(page, '羊角锤').getByRole('button', { name: '增加' }).first().tap()
  // The stepper of the piece shows 1 by now, so the only 0 left is that of the box.
  await goods(page, '羊角锤').getByRole('button', { name: '0', exact: true }).tap()
  await key(page, '1').tap()
  await key(page, '2').tap()
  await key(page, '完成').tap()
  await expect(goods(page, '羊角锤').locator('.x-numbox__value')).toHaveText(['1', '12'])

  await category(page, '劳保用品').tap()
  const coat = goods(page, '反光工作服')
  await coat.getByRole('button', { name: '选择规格' }).first().tap()
  const popup = page.getByRole('dialog', { name: '反光工作服' })
  const variant = (name: string) => popup.locator('.goods-sku-popup__list > *').filter({ hasText: name })
  await popup.getByRole('button', { name: '灰色' }).tap()
  // The batch row raises the sizes together; the five values are its own and those of four sizes.
  await popup.locator('.goods-deal-row--batch').getByRole('button', { name: '增加' }).tap()
  await expect(popup.locator('.x-numbox__value')).toHaveText(['1', '1', '1', '1', '1'])
  // XXL goes back to 0 and M is set to 3, which leaves 3 + 1 + 1 = 5 coats.
  await variant('XXL').getByRole('button', { name: '减少' }).tap()
  await variant('M').getByRole('button', { name: '1', exact: true }).tap()
  const keyboard = page.getByRole('group', { name: '数字键盘' })
  await expect(keyboard).toContainText('灰色 M')
  const [above, batch] = await Promise.all([keyboard.boundingBox(), popup.locator('.goods-deal-row--batch').boundingBox()])
  // The keypad must end above the batch row, with one pixel allowed for rounding.
  expect(above!.y + above!.height).toBeLessThanOrEqual(batch!.y + 1)
  await key(page, '3').tap()
  await key(page, '完成').tap()
  await popup.getByRole('button', { name: '确定' }).tap()
  await expect(coat.getByRole('button', { name: '选择规格' }).first()).toHaveText('5')

  await category(page, '全部商品').tap()
  await page.getByRole('searchbox').fill('羊角')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('article')).toHaveCount(1)
  // Takes the single piece back: 12 boxes and 5 coats make 17, and 12 x 118.80 + 5 x 74 is
  // 1795.60.
  await goods(page, '羊角锤').getByRole('button', { name: '减少' }).first().tap()
  await expect(toolbar).toContainText('17')
  const total = 12 * 118.8 + 5 * 74
  await expect(toolbar).toContainText(`总价:￥${total.toFixed(2)}`)

  await toolbar.getByRole('button', { name: '确定' }).tap()
  const result = page.getByRole('button', { name: /^goods / })
  await expect(result).toBeVisible()
  const rows = JSON.parse((await result.locator('.x-form__row-value').textContent())!)
  // The list must have exactly these four rows in this order, so neither the piece nor XXL may
  // come back with a quantity of 0.
  expect(rows).toMatchObject([
    { fullname: '羊角锤', uname: '盒', unitrate: 6, mqty: 12, sid: 1, sfullname: '总仓' },
    { fullname: '反光工作服', uname: '套', unitrate: 1, deal1name: '灰色', deal2name: 'M', mqty: 3 },
    { deal1name: '灰色', deal2name: 'L', mqty: 1 },
    { deal1name: '灰色', deal2name: 'XL', mqty: 1 },
  ])
})

test('the back key closes the popup first, and asks before the chosen products are lost', async ({ page, gallery }) => {
  await open(page, gallery.url)
  await category(page, '劳保用品').tap()
  await goods(page, '分体雨衣').getByRole('button', { name: '选择规格' }).first().tap()
  const popup = page.getByRole('dialog', { name: '分体雨衣' })
  await popup.getByRole('button', { name: '增加' }).last().tap()
  await page.goBack()
  await expect(popup).toBeHidden()
  await page.goBack()
  // Cancelling stays in the selector, and the next attempt to leave asks again.
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(goods(page, '分体雨衣')).toBeVisible()
  await page.goBack()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await expect(page.getByRole('button', { name: 'goods', exact: true })).toBeVisible()
})
