/*
 * Creates and changes customers, clerks, posts and accounts through their forms, then checks that
 * the lists, later pages and the stored records agree. Several tests prepare or read the demo
 * company directly, while the page works on the same data through its requests. Two of them hold
 * answers back to see what the page shows in between. Forms open on top of the pages they came
 * from, so a test saves or leaves the upper one before it goes on below.
 */
import { COSTS, View } from '../demo/records/powers'
import { accountBalances } from '../demo/books/funds'
import { holdAnswers } from './support/answers'
import { button, type } from './support/controls'
import { CUSTOMER } from './support/sale'
import { expect, signIn, signInAs, test } from './support/test'

test('a new customer is stored with a contact and an opening debt', async ({ page }) => {
  await signIn(page)
  await button(page, '客户管理').tap()
  await button(page, '新增').tap()
  // The form gets its number by itself. The test waits for it before filling in the rest.
  await expect(page.getByLabel('客户编号')).not.toHaveValue('')
  await page.getByLabel('客户名称').fill('阿强五金')
  await page.getByRole('button', { name: '客户级别' }).tap()
  await page.locator('.van-picker__confirm').tap()
  await page.getByLabel('期初应收款').fill('95020.5')

  await button(page, '新增联系人').tap()
  await page.getByLabel('联系人').last().fill('强哥')
  await page.getByLabel('联系电话').fill('13800009999')
  await page.getByRole('button', { name: '地区' }).tap()
  // The regions have to be there before the picker is confirmed, because confirming takes the rows
  // that are selected at that moment.
  await expect(page.getByText('东城区')).toBeVisible()
  await page.locator('.van-picker__confirm').last().tap()
  await expect(page.getByRole('button', { name: '地区' })).toContainText('北京市北京市东城区')
  // Saves the contact, whose form lies on top of the customer's. The customer is stored only by
  // the next "保存".
  await button(page, '保存').last().tap()
  await expect(page.getByRole('button', { name: '联系人 强哥' })).toBeVisible()
  await button(page, '保存').tap()

  await button(page, '搜索').tap()
  await page.getByRole('searchbox').last().fill('阿强')
  await page.keyboard.press('Enter')
  // The search leaves the new customer alone in the list, so the total is the opening debt,
  // 95020.5, shown with two decimals.
  await expect(page.getByText('总应收余额：￥95020.50')).toBeVisible()
  await expect(page.getByRole('button', { name: '阿强五金' })).toContainText('电话：13800009999')
  await button(page, '返回').tap()
  await button(page, '查应收').tap()
  // The largest debt comes first.
  await expect(page.getByText(/^No\.1\s*阿强五金\s*￥95020\.50$/)).toBeVisible()
})

test('confirming the picker of levels unchanged keeps the customer\'s level', async ({ page }) => {
  await signIn(page)
  await button(page, '客户管理').tap()
  await page.getByRole('button', { name: '镇海利民五金交电' }).tap()
  const level = page.getByRole('button', { name: '客户级别' })
  await expect(level).toContainText('批发客户')
  await level.tap()
  await page.locator('.van-picker__confirm').tap()
  // The level is read only after the picker has gone, so a change made on closing would be
  // noticed.
  await expect(page.locator('.van-picker')).toBeHidden()
  await expect(level).toContainText('批发客户')
})

test('a new clerk signs in, and doesn\'t see what the powers of the post exclude', async ({ page, demo }) => {
  const post = demo.company.roles.find(({ fullname }) => fullname === '销售员')!
  // Gives the post the power to see costs first. The box for it is then checked, and taking it
  // away further down makes a difference.
  post.powers[COSTS] = [View]
  await signIn(page)
  await button(page, '更多').tap()
  await button(page, '职员').tap()
  await button(page, '新增').tap()
  await expect(page.getByLabel('职员编号')).not.toHaveValue('')
  await page.getByLabel('职员姓名').fill('林小满')
  await page.getByRole('switch').tap()
  await page.getByLabel('用户名').fill('xiaoman')
  await page.getByLabel('登录密码').fill('xm123456')
  await page.getByRole('button', { name: '岗位' }).tap()
  await button(page, '销售员').tap()
  await button(page, '确定').tap()
  await button(page, '保存').tap()
  // With the switch on, the clerk has a user name and password and is listed as "操作员".
  await expect(page.getByRole('button', { name: '林小满 操作员' })).toBeVisible()

  await page.getByRole('tab', { name: '岗位权限' }).tap()
  await page.locator('.post-item', { hasText: '销售员' }).getByRole('button', { name: '设置权限' }).tap()
  // Expects the boxes to be checked at the start: a tap on an empty one would check it, and the
  // next line would fail. There is no button to save, so the change has to be kept once the page
  // is left.
  const takeAway = async (menu: string, ...entries: string[]) => {
    await button(page, menu).tap()
    for (const entry of entries) {
      await page.getByRole('checkbox', { name: entry, exact: true }).tap()
      await expect(page.getByRole('checkbox', { name: entry, exact: true })).not.toBeChecked()
    }
    await page.getByRole('button', { name: '返回' }).last().tap()
  }
  await takeAway('销售', '销售单', '销售退货单')
  await takeAway('系统', '查看成本和毛利')

  // Ends the first session: without what the browser stored, the start page asks for a sign-in
  // again.
  await page.evaluate(() => localStorage.clear())
  await page.goto('/')
  await signInAs(page, 'xiaoman', 'xm123456')
  // Waits for the menu to be there. Without this, the next check would pass on a page that is
  // still empty.
  await expect(button(page, '收款单')).toBeVisible()
  // Both entries taken away belong to "销售", so the whole entry is missing from the menu.
  await expect(button(page, '销售')).toHaveCount(0)
  await button(page, '商品管理').tap()
  await expect(page.getByText('进价：￥**').first()).toBeVisible()
})

test('after a save without an answer the stored record shows, also if the page was left before', async ({ page, demo: { company } }) => {
  const clerk = company.staff.find(({ fullname }) => fullname === '王丽')!
  // One function for each save that is being held, in the order of the saves. Calling it lets that
  // save fail.
  const waiting: (() => void)[] = []
  await page.route(/baseinfomanager\.modify/, async (route) => {
    // The request does reach the server and the record is stored, but the answer is thrown away.
    // After the wait the page sees a broken connection.
    await route.fetch()
    await new Promise<void>(go => waiting.push(go))
    await route.abort()
  })
  const open = () => page.getByRole('button', { name: clerk.fullname }).tap()
  await signIn(page)
  await button(page, '更多').tap()
  await button(page, '职员').tap()
  await open()
  await page.getByLabel('职务').fill('店长')
  await button(page, '保存').tap()
  // The function is added after the server has answered, so from here on the record can be read
  // directly.
  await expect.poll(() => waiting.length).toBe(1)
  expect(clerk.position).toBe('店长')
  waiting[0]!()
  await expect(page.getByText('资料可能已经保存')).toBeVisible()
  await button(page, '返回').last().tap()
  await button(page, '继续退出').tap()

  await open()
  // Opening the clerk again shows the stored post, although the page was never told that the save
  // had worked.
  await expect(page.getByLabel('职务')).toHaveValue('店长')
  await page.getByLabel('电话').fill('13900001111')
  await button(page, '保存').tap()
  await expect.poll(() => waiting.length).toBe(2)
  expect(clerk.tel).toBe('13900001111')
  // This time the page is left while the save is still unanswered.
  await button(page, '返回').last().tap()
  await button(page, '继续退出').tap()
  // The list still shows the old data. Only the failure that follows makes it fetch the stored
  // number.
  await expect(page.getByText('电话：13900001111')).toBeHidden()
  waiting[1]!()
  await expect(page.getByText('电话：13900001111')).toBeVisible()
})

test('a new bank account takes a payment, and can\'t be deleted while it holds money', async ({ page, demo: { company } }) => {
  const openAccounts = async () => {
    await button(page, '更多').tap()
    await button(page, '账户管理').tap()
    await button(page, '账户').tap()
  }
  await signIn(page)
  await openAccounts()
  await button(page, '新增').tap()
  await expect(page.getByLabel('账户编号')).toHaveValue('10204')
  await page.getByLabel('账户名称').fill('工行对公户')
  await page.getByLabel('期初余额').fill('1000.5')
  await button(page, '保存').tap()
  const account = page.getByRole('button', { name: '工行对公户【10204】' })
  await expect(account).toBeVisible()

  // Checks the heading before each step back. Three quick taps could otherwise hit a page that is
  // already leaving.
  for (const title of ['账户列表', '账户管理', '更多']) {
    await expect(page.getByRole('heading', { name: title })).toBeVisible()
    await button(page, '返回').tap()
  }
  await button(page, '收款单').tap()
  await page.getByRole('button', { name: '往来单位' }).tap()
  await page.getByRole('button', { name: '批发客户' }).tap()
  await page.getByRole('button', { name: CUSTOMER }).tap()
  await page.getByRole('button', { name: '收款 展开' }).tap()
  await page.getByRole('button', { name: /^收款金额 / }).tap()
  await type(page, '49.5')
  await page.getByRole('button', { name: /^收款账户 / }).tap()
  // Limited to what is visible, since the page may hold more pickers than the open one.
  await page.locator('.van-picker-column__item:visible', { hasText: '工行对公户' }).tap()
  await page.locator('.van-picker__confirm:visible').tap()
  await button(page, '提单').tap()
  await expect(page.getByText('单据提单成功')).toBeVisible()
  // The new account was added at the end of the list.
  const { aid } = company.accounts.at(-1)!
  // The opening 1000.5 and the payment of 49.5 make 1050.
  expect(accountBalances(company).get(aid)).toBe(1050)

  await button(page, '返回').tap()
  await openAccounts()
  await account.tap()
  // The form keeps the opening balance apart from the money received since: it shows 1000.5, not
  // 1050.
  await expect(page.getByLabel('期初余额')).toHaveValue('1000.5')
  await button(page, '删除').tap()
  await button(page, '确定').tap()
  await expect(page.getByText('还有余额，不能删除')).toBeVisible()
  await page.getByLabel('开户行').fill('工行海曙支行')
  await button(page, '保存').tap()
  await expect(account).toBeVisible()
  // The refused deletion has left the account in place with its flag at 0, and it can still be
  // changed.
  expect(company.accounts.at(-1)).toMatchObject({ flag: 0, bankaddress: '工行海曙支行' })
})

test('the list of customers shows that it is loading, and offers a company without customers to add one', async ({ page, demo: { company } }) => {
  // Keeps only the entries with isparent set, so the list has no customer to show.
  company.dealers = company.dealers.filter(({ isparent }) => isparent)
  // Set up before the sign-in, so that the request is caught whenever the page sends it.
  const answer = await holdAnswers(page, /customer\.getlist/)
  await signIn(page)
  await button(page, '客户管理').tap()
  await expect(page.getByText('正在加载...')).toBeVisible()
  // Until the answer is there, nobody knows that the list is empty, so the offer has to wait.
  await expect(button(page, '新增客户')).toBeHidden()
  answer()
  await button(page, '新增客户').tap()
  await expect(page.getByLabel('客户名称')).toBeVisible()
})
