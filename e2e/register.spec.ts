/*
 * Walks through registration up to the first page after signing in. The code is read from the
 * demo's state instead of a message, and the form has to survive a visit to the terms of service
 * before it is submitted.
 */
import { expect, test } from './support/test'

test('registers with the code that was sent, and signs in', async ({ page, demo }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '去注册' }).tap()
  await expect(page.getByRole('heading', { name: '注册' })).toBeVisible()

  const phone = page.getByRole('textbox', { name: '手机号' })
  await phone.fill('13912345678')
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await expect(page.getByRole('button', { name: /^\d+s$/ })).toBeVisible()
  // The countdown may show before the code is stored, so the test waits for exactly one code and
  // then takes the first.
  await expect.poll(() => [...demo.state.codes.values()]).toHaveLength(1)
  const [sent] = demo.state.codes.values()
  await page.getByRole('textbox', { name: '验证码' }).fill(sent!.code)
  await page.getByRole('textbox', { name: '密码', exact: true }).fill('my secret')
  await page.getByRole('textbox', { name: '确认密码' }).fill('my secret')
  await page.getByRole('checkbox', { name: '我已同意' }).tap()

  await page.getByRole('button', { name: '服务条款' }).tap()
  await expect(page.getByRole('heading', { name: '8. 其他条款' })).toBeAttached()
  await page.goBack()
  await page.getByRole('button', { name: '立即注册' }).tap()

  await expect(page.getByRole('heading', { name: '登录' })).toBeVisible()
  // The locator is looked up again on use, so here it finds the field of the sign-in page, which
  // must be filled in already.
  await expect(phone).toHaveValue('13912345678')
  await expect(page.getByRole('textbox', { name: '密码', exact: true })).toHaveValue('my secret')
  await page.getByRole('button', { name: '登录' }).tap()
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible()
})
