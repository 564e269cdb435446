/*
 * Drives the filter drawer of the gallery's XFilter entry, by touch and by click. The first test
 * checks that a raw tap right after reopening lands on a chip; the second follows the values and
 * the reported events through back, confirm and reset. Both read the output elements of the page:
 * the first holds the current values, the last the list of events.
 */
import { expect, test } from './support/test'

test('a chip can be tapped as soon as the drawer has opened', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XFilter`)
  const open = page.getByText('筛选', { exact: true })
  const drawer = page.getByRole('dialog', { name: '筛选' })
  const draft = drawer.getByRole('button', { name: '草稿' })
  await open.tap()
  await draft.tap()
  // The position is measured while the drawer is open, as the later tap goes to bare coordinates.
  const { x, y } = (await draft.boundingBox())!
  await page.goBack()
  await expect(drawer).toBeHidden()
  await open.tap()
  await page.waitForTimeout(260)
  // Unlike a locator's tap, this one does not wait for the chip to come to rest. It takes 草稿 back
  // off, so the status goes from 20,10 to 20.
  await page.touchscreen.tap(x + 10, y + 10)
  await expect(page.locator('output').first()).toContainText('"status": "20"')
  await expect(drawer).toBeVisible()
})

test('the drawer writes each choice at once, and reports "close" only when it is left without a button', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XFilter`)
  const open = page.getByText('筛选', { exact: true })
  const drawer = page.getByRole('dialog', { name: '筛选' })
  const section = (name: string) => drawer.getByRole('group', { name, exact: true })
  const [values, said] = [page.locator('output').first(), page.locator('output').last()]

  await open.click()
  await expect(section('单据状态').getByRole('button', { pressed: true })).toHaveText('已记账')
  await section('单据状态').getByRole('button', { name: '草稿' }).click()
  await expect(values).toContainText('"status": "20,10"')
  await section('账户').getByRole('button', { name: '支付宝' }).click()
  await section('账户').getByRole('button', { name: '现金账户' }).click()
  await expect(values).toContainText(/"aid": "\d+,\d+",\s+"tnode": "\d{10,},\d{10,}"/)
  await expect(said).toHaveText('accounts 1, accounts 2')

  await page.goBack()
  await expect(drawer).toBeHidden()
  await expect(said).toHaveText(/accounts 2, close$/)
  await expect(values).toContainText('"status": "20,10"')

  await open.click()
  await drawer.getByRole('button', { name: '确认' }).click()
  await expect(drawer).toBeHidden()
  await open.click()
  await drawer.getByRole('button', { name: '重置' }).click()
  await expect(drawer).toBeHidden()
  // Leaving by a button adds confirm or clear, but no second close.
  await expect(said).toHaveText(/close, confirm, clear$/)

  await open.click()
  await expect(section('账户').getByRole('button', { pressed: true })).toHaveText('全部')
  await expect(section('单据状态').getByRole('button', { pressed: true })).toHaveText('已记账')
})
