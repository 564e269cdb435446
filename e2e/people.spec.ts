import { button } from './support/controls'
import { expect, signIn, test } from './support/test'

test('a new customer has a contact and owes from the first day', async ({ page }) => {
  await signIn(page)
  await button(page, '客户管理').tap()
  await button(page, '新增').tap()
  await expect(page.getByLabel('客户编号')).not.toHaveValue('')
  await page.getByLabel('客户名称').fill('阿强五金')
  await page.getByRole('button', { name: '客户级别' }).tap()
  await page.locator('.van-picker__confirm').tap()
  await page.getByLabel('期初应收款').fill('520.5')

  await button(page, '新增联系人').tap()
  await page.getByLabel('联系人').last().fill('强哥')
  await page.getByLabel('联系电话').fill('13800009999')
  await page.getByRole('button', { name: '地区' }).tap()
  await expect(page.getByText('东城区')).toBeVisible()
  await page.locator('.van-picker__confirm').last().tap()
  await expect(page.getByRole('button', { name: '地区' })).toContainText('北京市北京市东城区')
  await button(page, '保存').last().tap()
  await expect(page.getByRole('button', { name: '联系人 强哥' })).toBeVisible()
  await button(page, '保存').tap()

  await button(page, '搜索').tap()
  await page.getByRole('searchbox').last().fill('阿强')
  await page.keyboard.press('Enter')
  await expect(page.getByText('总应收余额：¥520.5')).toBeVisible()
  await expect(page.getByRole('button', { name: '阿强五金' })).toContainText('电话：13800009999')
  await button(page, '收款').tap()
  await expect(page.getByText('￥520.50')).toBeVisible()
})
