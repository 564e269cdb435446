/*
 * Checks how the app starts, signs in and out and moves between pages, also with two windows,
 * without a network and with replaced files. The text 今日销售数据 serves as the sign that the home tab
 * is showing, and the password field as the sign of the login page. Windows opened from the same
 * context share their storage, which is how a sign-in or sign-out in one can reach the other.
 * Routes set on a page hold for that page alone.
 */
import { holdAnswers } from './support/answers'
import { button } from './support/controls'
import { startSale } from './support/sale'
import { expect, signIn, signInAs, test } from './support/test'

test('signs in by password, and stays signed in after a reload', async ({ page }) => {
  await page.goto('/')
  await page.getByPlaceholder('请输入手机号').fill('sales')
  await page.getByPlaceholder('请输入密码').fill('wrong')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByText('用户名或密码错误')).toBeVisible()

  await page.getByPlaceholder('请输入密码').fill('xs123456')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByText('今日销售数据')).toBeVisible()
  // A salesperson has no power over purchases.
  await expect(page.getByRole('button', { name: '销售' })).toBeVisible()
  // A count of 0 also holds while nothing is drawn yet, so the sales button is awaited first.
  await expect(page.getByRole('button', { name: '采购' })).toHaveCount(0)

  await page.reload()
  await expect(page.getByText('今日销售数据')).toBeVisible()
})

test('the entry script begins with the comment that lets the browser compile it while it loads', async ({ request }) => {
  // The script's path is read from the served page, so the test does not depend on the file's
  // name. The leading comma skips the whole match and keeps the captured path.
  const [, entry] = (await (await request.get('/')).text()).match(/src="(\/assets\/[^"]+\.js)"/)!
  // Without the `m` flag, `^` stands for the start of the file only, so nothing may come before
  // the comment.
  expect(await (await request.get(entry!)).text()).toMatch(/^\/\/# allFunctionsCalledOnLoad\n/)
})

test('a lost session leads to the login page, and nothing of the operator stays stored', async ({ page, demo }) => {
  await signIn(page)
  await page.getByRole('button', { name: '更多' }).click()
  await expect(page.getByText('资金管理')).toBeVisible()
  demo.reset() // ends every session
  // The test tells the page nothing of the reset: the way back to the home tab has to end at the
  // login page by itself.
  await page.goBack()
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible()
  await expect(page.getByText('今日销售数据')).toHaveCount(0)
  // The filter runs in the browser and takes each key that begins with one of these prefixes, so a
  // key such as `sid` would fail the test. Other keys may stay.
  expect(await page.evaluate(() => Object.keys(localStorage).filter(key => /^(s|tok|_pwdsign|login)/.test(key)))).toEqual([])
})

test('signing out in one window, or signing in anew, ends the session in all others; opening a second one ends nothing', async ({ page, context }) => {
  await signIn(page)
  const second = await context.newPage()
  // These are functions, not promises, so that the reload starts only after the opening has been
  // checked in both windows.
  for (const open of [() => second.goto('/'), () => second.reload()]) {
    await open()
    await expect(second.getByText('今日销售数据')).toBeVisible()
    await expect(page.getByText('今日销售数据')).toBeVisible()
  }
  await second.getByRole('button', { name: '设置' }).tap()
  await second.getByRole('button', { name: '退出登录' }).tap()
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible()

  await signInAs(page, 'sales', 'xs123456')
  await expect(page.getByText('今日销售数据')).toBeVisible()
  // This window signs in before it has opened the stored session by itself.
  await signInAs(second, 'admin', 'tf123456')
  await expect(second.getByText('今日销售数据')).toBeVisible()
  // The sign-in as admin takes the place of the session that this window held as sales.
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible()
  // A reload has only the stored session to go by, so this shows that the later sign-in is the one
  // that was kept.
  await second.reload()
  await expect(second.getByText('今日销售数据')).toBeVisible()
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible()
})

test('a bill that is on its way while another window signs out may be stored, and the operator is told so', async ({ page, context }) => {
  await signIn(page)
  const second = await context.newPage()
  await second.goto('/')
  // The second window goes to its settings beforehand, so that signing out takes a single tap
  // while the bill is held.
  await second.getByRole('button', { name: '设置' }).tap()
  await startSale(page)
  // A route catches only requests sent after it is set, so it has to stand before the bill is
  // submitted.
  const answer = await holdAnswers(page, /submit/)
  await button(page, '提单').tap()
  await second.getByRole('button', { name: '退出登录' }).tap()
  await expect(page.getByText('可能已经保存')).toBeVisible()
  // The held call is let go only after the message has been seen, so the page had to show it
  // without knowing the answer.
  answer()
})

test('the back key closes one page at a time, and a double tap opens one', async ({ page }) => {
  await signIn(page)
  await page.getByRole('button', { name: '更多' }).dblclick()
  await expect(page.getByRole('heading', { name: '更多' })).toBeVisible()
  // If the double tap had opened two pages, one step back would still show the other and not the
  // home tab.
  await page.goBack()
  await expect(page.getByText('今日销售数据')).toBeVisible()
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByRole('button', { name: '返回' }).dblclick()
  await expect(page.getByText('今日销售数据')).toBeVisible()
})

test('says so when the network is gone, and works again when it is back', async ({ page, context }) => {
  await page.goto('/')
  // Everything has to be loaded before the network goes. Otherwise missing files could fail
  // instead of the sign-in.
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await page.getByRole('button', { name: '体验一下' }).click()
  await expect(page.getByText('当前不能体验')).toBeVisible()
  await context.setOffline(false)
  await page.getByRole('button', { name: '体验一下' }).click()
  await expect(page.getByText('今日销售数据')).toBeVisible()
})

test('if the service gives no answer at the start, the app says that the sign-in still holds, and can try again', async ({ page }) => {
  await signIn(page)
  // Only the calls to the service fail. The page and its scripts still load, so the app can start
  // and show its message.
  await page.route('**/api.qx?*', route => route.abort())
  await page.reload()
  await expect(page.getByText('您的登录仍然有效')).toBeVisible()
  await page.unrouteAll()
  // The button stays in its place while it waits, and still works after an attempt to sign in by password has failed.
  const retry = page.getByRole('button', { name: '重试' })
  // This handler neither answers the request nor passes it on, so the first retry hangs and its
  // button stays disabled. With `times: 1`, later calls reach the service again.
  await page.route('**/api.qx?*getloginstatus*', () => {}, { times: 1 })
  await retry.tap()
  await expect(retry).toBeDisabled()
  await signInAs(page, 'sales', 'wrong')
  await expect(page.getByText('用户名或密码错误')).toBeVisible()
  await retry.tap()
  await expect(page.getByText('今日销售数据')).toBeVisible()
})

test('the tab bar keeps its pictures when the network is gone', async ({ page }) => {
  await signIn(page)
  const pictures = page.locator('.tab-bar img:visible')
  // `naturalWidth` is 0 for a picture that has not loaded or has failed to load.
  const drawn = () => pictures.evaluateAll(images => images.map(image => (image as HTMLImageElement).naturalWidth > 0))
  await expect.poll(drawn).not.toContain(false)
  await page.waitForLoadState('networkidle')
  // From here on a fresh request for a tab picture fails, so pictures that change with the chosen
  // tab must have been loaded before.
  await page.route('**/tabbar/*', route => route.abort())
  await page.getByRole('button', { name: '设置' }).tap()
  await expect(page.getByText('退出登录')).toBeVisible()
  expect(await drawn()).toEqual([true, true, true, true, true])
})

test('a page that has just opened takes taps at once; after a reload, two back presses leave the app', async ({ page }) => {
  // This puts a known entry into the history before the app, which the last step back has to
  // reach.
  await page.goto('about:blank')
  await signIn(page)
  const more = page.getByRole('button', { name: '更多' })
  const back = page.getByRole('button', { name: '返回' })
  await more.tap()
  // The place is measured while the button is there, because the later tap goes to bare
  // coordinates and waits for no element.
  const { x, y } = (await back.boundingBox())!
  await back.tap()
  await more.tap()
  await page.touchscreen.tap(x + 20, y + 20) // at once, without waiting for the page to settle
  await expect(page.getByText('今日销售数据')).toBeVisible()

  await more.tap()
  await page.getByRole('button', { name: '仓库' }).tap()
  await expect(page.getByRole('button', { name: '总仓' })).toBeVisible()

  await page.reload()
  await expect(page.getByText('今日销售数据')).toBeVisible()
  // Before the reload two pages lay above the home tab. The reload returns to the home tab, the
  // first step back stays there, and the second leaves the app.
  await page.goBack()
  await expect(page.getByText('今日销售数据')).toBeVisible()
  await page.goBack()
  expect(page.url()).toBe('about:blank')
})

test('offers to open the app again if a newer version has replaced the files of a page', async ({ page, baseURL }) => {
  // The code of the register page is missing, but the start page still names the same entry
  // script, so the app reports a network error.
  await page.route('**/assets/register-*.js', route => route.fulfill({ status: 404 }))
  await page.goto('/')
  const register = page.getByRole('button', { name: '去注册' })
  await register.tap()
  await expect(page.getByText('网络错误')).toBeVisible()

  // Now the start page names another entry script, and the same failure leads to the offer to open
  // the app again.
  await page.route(`${baseURL}/`, route => route.fulfill({ body: '<script src="/assets/index-newer.js"></script>' }))
  await register.tap()
  await expect(page.getByText('未保存的内容不会保留')).toBeVisible()
  // The reopened app must get the real start page and the real register file, so both routes have
  // to go first.
  await page.unrouteAll()
  await page.getByRole('button', { name: '重新打开' }).tap()
  await register.tap()
  await expect(page.getByRole('heading', { name: '注册' })).toBeVisible()
})
