/*
 * Drives the pages in a real browser to see how a change to the account or the settings reaches
 * other places. The steps go through the page, while some results are also looked up in the demo
 * service's own data. Two tests sign in as the sales operator; the last enters by the trial button
 * and walks the same round of pages twice, once with functions off and once with them on.
 */
import type { Page } from '@playwright/test'
import { button } from './support/controls'
import { expect, signInAs, test } from './support/test'

const signIn = (page: Page, password: string) => signInAs(page, 'sales', password)
const home = (page: Page) => page.getByText('今日销售数据')

test('after a change of the password, the old one works on no phone', async ({ page, otherPhone: other }) => {
  for (const phone of [page, other]) {
    await phone.goto('/')
    await signIn(phone, 'xs123456')
    await expect(home(phone)).toBeVisible()
  }

  await button(page, '设置').tap()
  await page.getByRole('button', { name: '个人信息' }).tap()
  await button(page, '修改密码').tap()
  // All three fields are filled anew on each call, since the refused first try leaves the form
  // open for the second.
  const change = async (old: string, message: string) => {
    for (const [field, value] of [['当前密码', old], ['新密码', 'tiger-88'], ['确认密码', 'tiger-88']] as const) {
      await page.getByLabel(field, { exact: true }).fill(value)
    }
    await button(page, '重置密码').tap()
    await expect(page.getByText(message)).toBeVisible()
  }
  await change('xs', '当前密码不正确')
  await change('xs123456', '修改密码成功')

  // The other phone learns of the change only when it asks for something: this tap ends at the
  // sign-in form.
  await button(other, '设置').tap()
  await expect(other.getByPlaceholder('请输入密码')).toBeVisible()
  // A new window needs the new password. The one that is open goes on working.
  const second = await page.context().newPage()
  await second.goto('/')
  await expect(second.getByText('登陆信息已失效，请手动登陆')).toBeVisible()
  await button(page, '返回').tap()
  await button(page, '首页').tap()
  await button(page, '商品管理').tap()
  await expect(page.getByText('进价').first()).toBeVisible()
  for (const phone of [second, other]) {
    await signIn(phone, 'xs123456')
    await expect(phone.getByText('用户名或密码错误')).toBeVisible()
    await signIn(phone, 'tiger-88')
    await expect(home(phone)).toBeVisible()
  }
})

test('the back key stores a name that is being typed, and leaves without a question', async ({ page, demo }) => {
  await page.goto('/')
  await signIn(page, 'xs123456')
  await button(page, '设置').tap()
  await page.getByRole('button', { name: '个人信息' }).tap()
  await page.getByRole('button', { name: '修改用户名' }).tap()
  // The key goes to whichever element has the focus, so the tap before must have put it into the
  // name field.
  await page.keyboard.type('!')
  await page.goBack()
  await expect(page.getByText('修改用户名成功')).toBeVisible()
  // The button belongs to the page with the personal data. Its absence shows that the same step
  // back which stored the name also left that page.
  await expect(button(page, '修改密码')).toHaveCount(0)
  expect(demo.company.staff.filter(({ fullname }) => fullname.endsWith('!'))).toHaveLength(1)
})

test('functions switched off disappear from lists and bills at once, and come back with their data', async ({ page, demo }) => {
  await page.goto('/')
  await button(page, '体验一下').tap()
  // The taps flip the switches whatever their state; `on` only says what must come out. Calls
  // therefore have to alternate, beginning with false because everything starts switched on.
  const turn = async (on: boolean) => {
    await button(page, '设置').tap()
    await page.getByRole('button', { name: '参数设置' }).tap()
    await button(page, '属性1').tap()
    for (const name of ['启用收发货', '多账户收付款']) await page.getByRole('switch', { name }).tap()
    await button(page, '保存').tap()
    await expect(page.getByText('保存成功')).toBeVisible()
    expect(demo.company.settings).toMatchObject({ Deal1Enable: on, EnableReceiveAndDeliveryByEnterprice: on, EnableMuiltAaccountPayRec: on })
    await page.goBack()
  }
  const expectAll = async (there: boolean) => {
    await button(page, '业务单据').tap()
    // Waits for a button that is there in both cases. Without it, a count of 0 would also be met
    // by a page that has not been drawn yet.
    await expect(button(page, '待结算')).toBeVisible()
    await expect(button(page, '待发货')).toHaveCount(there ? 1 : 0)
    await button(page, '首页').tap()
    await button(page, '收款单').tap()
    await page.getByRole('button', { name: '收款 展开' }).tap()
    await expect(page.getByText(/账户\d?/)).toHaveCount(there ? 2 : 1)
    await page.goBack()
    await button(page, '销售').tap()
    await button(page, '选择商品').tap()
    await page.getByRole('searchbox').fill('反光工作服')
    await page.keyboard.press('Enter')
    await page.getByRole('article', { name: '反光工作服' }).getByRole('button', { name: '选择规格' }).first().tap()
    const popup = page.getByRole('dialog', { name: '反光工作服' })
    // The size is not switched off, so it shows that the popup is filled before the colour is
    // counted.
    await expect(popup.getByText('XXL')).toBeVisible()
    await expect(popup.getByText('灰色')).toHaveCount(there ? 1 : 0)
    await page.goBack()
    // The step back closes just the popup. Of the two taps that follow, the first leaves the
    // choice of products and the second the bill.
    await expect(popup).toBeHidden()
    await button(page, '返回').tap()
    await expect(button(page, '选择商品')).toBeVisible()
    await button(page, '返回').tap()
  }
  await turn(false)
  await expectAll(false)
  await turn(true)
  await expectAll(true)
})
