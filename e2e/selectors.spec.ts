/*
 * Tries the selectors for customers, suppliers, fees and stores from a gallery page that shows the
 * value each one hands back. The tests open a selector through its row, use it by taps, swipes and
 * keys, and then read the result from that same row. The customer test also looks into the demo's
 * data, to see that a slow answer didn't lead to duplicates.
 */
import type { Page } from '@playwright/test'
import { holdAnswers } from './support/answers'
import { button } from './support/controls'
import { centreOf, swipe } from './support/finger'
import { expect, test } from './support/test'

/** The row that opens a selector and shows what it handed back. */
const result = (page: Page, kind: string) => page.locator('.x-form__row', { hasText: new RegExp(`^\\s*${kind}\\b`) })

async function open(page: Page, url: string, kind: string) {
  await page.goto(`${url}/?only=pages-selectors`)
  // The row is found by the kind at the start of its text, as a whole word, so it is still found
  // when the value behind it has changed.
  await result(page, kind).tap()
}

test('several taps on a slow line add a customer once, in the open category, and it can be chosen', async ({ page, gallery }) => {
  const { dealers } = gallery.demo.company
  // The array is the demo's own, so cutting it at this length later leaves just the customers that
  // were added.
  const known = dealers.length
  await open(page, gallery.url, 'customer')
  await page.getByRole('button', { name: '批发客户' }).tap()
  await expect(page.getByRole('button', { name: '象山丹城大昌贸易' })).toBeVisible()
  await button(page, '添加客户').tap()

  const dialog = page.getByRole('dialog', { name: '添加客户' })
  // Waits for the proposed number before typing, and checks that it starts with K3.
  await expect(dialog.getByLabel('客户编号')).toHaveValue(/^K3\d+$/)
  await dialog.getByLabel('客户姓名').fill('阿强五金')
  await dialog.getByRole('button', { name: '客户级别' }).tap()
  await button(page, 'VIP客户').tap()
  // The back key closes only the picker, and keeps what was typed.
  await page.goBack()
  await expect(button(page, 'VIP客户')).toBeHidden()
  await dialog.getByRole('button', { name: '客户级别' }).tap()
  await button(page, 'VIP客户').tap()
  await page.locator('.van-picker__confirm').tap()
  await expect(dialog.getByRole('button', { name: '客户级别' })).toContainText('VIP客户')

  // Set up when the form is complete, so the calls that filled the dialog are not held back.
  const answer = await holdAnswers(page, '**/api.qx?*')
  const confirm = dialog.locator('.x-modal__footer-right')
  // Three taps in all reach the button before the answer is let through; one new dealer is
  // expected at the end.
  await confirm.dblclick()
  await confirm.tap()
  answer()
  await expect(page.getByText('添加客户成功!')).toBeVisible()
  await expect(dialog).toBeHidden()
  await page.getByRole('button', { name: '阿强五金' }).tap()
  await expect(result(page, 'customer')).toContainText('"fullname": "阿强五金"')
  expect(dealers.slice(known)).toMatchObject([{ fullname: '阿强五金', dealertypeid: 3, pnode: '0000100003' }])
})

test('a refused supplier stays in the dialog', async ({ page, gallery }) => {
  await open(page, gallery.url, 'supplier')
  await button(page, '添加供应商').tap()
  const dialog = page.getByRole('dialog')
  // The proposed number must have arrived before G1 is typed, or it could overwrite it.
  await expect(dialog.getByLabel('供应商编号')).not.toHaveValue('')
  await dialog.getByLabel('供应商姓名').fill('新厂')
  await dialog.getByLabel('供应商编号').fill('G1')
  await page.keyboard.press('Enter')
  await expect(page.getByText('编号“G1”已存在')).toBeVisible()
  await expect(dialog.getByLabel('供应商姓名')).toHaveValue('新厂')
})

test('fees are typed, deleted by a swipe and handed back', async ({ page, gallery }) => {
  await open(page, gallery.url, 'fee')
  await button(page, '添加费用').tap()
  await page.getByRole('button', { name: '费用金额' }).last().tap()
  await button(page, '8').tap()
  await page.locator('.x-keyboard__done').tap()

  const row = page.getByRole('button', { name: '其他费用' }).first()
  const from = await centreOf(row)
  // The finger moves 100 pixels to the left at the same height, which uncovers 删除.
  const aside = { ...from, x: from.x - 100 }
  await swipe(page, from, aside)
  // A tap on the row only pushes it back.
  await row.tap()
  // No 取消 means that the tap didn't open the picker of the fee, so the row has to be swiped again.
  await expect(button(page, '取消')).toHaveCount(0)
  await swipe(page, from, aside)
  await button(page, '删除').first().tap()
  // Of the two fees the first was deleted, and the one with the typed 8 is left.
  await expect(page.getByRole('button', { name: '费用金额' })).toHaveText(['费用金额￥8.00'])

  // The locator now finds the remaining fee, because it looks for the first match again. With the
  // row in place, the tap opens the picker.
  await row.tap()
  await button(page, '办公及杂费').tap()
  await page.locator('.van-picker__confirm').last().tap()
  await button(page, '完成').tap()
  // Finishing is refused until it is settled who pays; 买家承担 then appears in the result as paytype
  // 1.
  await expect(page.getByText('请选择付款账户')).toBeVisible()
  await page.getByText('买家承担').tap()
  await button(page, '完成').tap()
  await expect(result(page, 'fee')).toContainText('"paytype": "1", "feelist": [ { "fullname": "办公及杂费", "money": 8')
})

test('an active search stays visible, and a tap on it shows all stores again', async ({ page, gallery }) => {
  await open(page, gallery.url, 'store')
  const stores = page.locator('.selector-item')
  await expect(stores).toHaveCount(5)
  await button(page, '搜索').tap()
  await page.getByRole('searchbox').fill('分仓')
  await page.keyboard.press('Enter')
  await expect(stores).toHaveText(['北仑分仓'])
  await page.getByRole('button', { name: '搜索“分仓”' }).tap()
  await expect(stores).toHaveCount(5)
  await button(page, '清除').tap()
  // Clearing hands back an empty store with sid 0, not a missing value.
  await expect(result(page, 'store')).toHaveText('store{ "sid": 0, "fullname": "" }')
})
