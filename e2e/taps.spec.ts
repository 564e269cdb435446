/*
 * Browser tests of what happens when a tap or key arrives just as a page, popup or question opens
 * or closes. Where the point is what lies under the finger, they touch bare coordinates, because a
 * locator's tap would first wait until its element can take it. Trial taps do just that waiting,
 * without tapping. The first test works on a page of the gallery, the others on the app after
 * signing in.
 */
import { button } from './support/controls'
import { centreOf, tapAtOnce, tapsUnblocked } from './support/finger'
import { startSale } from './support/sale'
import { expect, signIn, test } from './support/test'

test('quick keys reach nothing below the keyboard: the line that is edited stays open', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XKeyboard-lines`)
  await button(page, '商品5').tap()
  const popup = page.getByRole('dialog', { name: '编辑商品' })
  await popup.getByRole('button', { name: '盘点' }).tap()
  const keyboard = page.getByRole('group', { name: '数字键盘' })
  const keys = ['5', '完成'].map(name => keyboard.getByRole('button', { name, exact: true }))
  // Waits until both keys can take taps, since tapAtOnce is given points, not locators.
  for (const key of keys) await key.tap({ trial: true })
  await tapAtOnce(page, ...await Promise.all(keys.map(centreOf)))
  await expect(keyboard).toBeHidden()
  // The 5 has arrived and 完成 has closed the keyboard, yet the popup stays open: neither tap went
  // through to it.
  await expect(popup.getByRole('button', { name: '数量' })).toHaveText('数量5')
  await expect(popup).toBeVisible()
})

test('the second tap of a slow double tap posts, delivers and prints nothing', async ({ page }) => {
  await signIn(page)
  await startSale(page)
  // Measured before the goods selector opens. Later taps go to this point, whatever lies there by
  // then.
  const post = await centreOf(button(page, '提单'))
  await button(page, '选择商品').tap()
  await page.locator('.goods-selector-toolbar').getByRole('button', { name: '确定' }).tap({ trial: true })
  await page.clock.install()
  // From here the page's time moves only by runFor, so the gap between two taps doesn't depend on
  // the machine. The clock can only be set forwards, hence 2 s ahead.
  await page.clock.pauseAt(Date.now() + 2000)
  const doubleTap = async () => {
    await page.touchscreen.tap(post.x, post.y)
    await page.clock.runFor(340)
    await page.touchscreen.tap(post.x, post.y)
    await page.clock.runFor(700)
  }
  await doubleTap()
  // Waits until the button takes taps, which it never does if a page covers it.
  await button(page, '提单').tap({ trial: true })
  // The first double tap must leave the bill unposted, with 提单 within reach again. This one posts
  // it, and its second tap must leave 打印 within reach.
  await doubleTap()
  await button(page, '打印').tap({ trial: true })
})

test('buttons that print or post take no taps for a moment after the page above them has closed', async ({ page }) => {
  await signIn(page)
  await startSale(page)
  await button(page, '提单').tap()
  await button(page, '发货').tap()
  await page.getByRole('checkbox', { name: '羊角锤' }).last().tap()
  // Comes before the animations are frozen, or a page still moving in would stop halfway.
  await button(page, '确认发货').tap({ trial: true })
  // An animation keeps taps from these buttons. Here it never ends.
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Animation.enable')
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 0 })
  const { x, y } = await centreOf(button(page, '确认发货'))
  await page.touchscreen.tap(x, y)
  await expect(button(page, '分享')).toBeVisible()
  await tapsUnblocked(page)
  await page.touchscreen.tap(x, y)
  // Gives a tap that got through time to change the page. Without this wait the next check could
  // pass too early.
  await page.waitForTimeout(300)
  await expect(button(page, '分享')).toBeVisible()
})

test('an open question keeps the focus, and Escape declines it', async ({ page, demo }) => {
  await signIn(page)
  await button(page, '更多').tap()
  await button(page, '仓库').tap()
  await page.getByRole('button', { name: '总仓' }).tap()
  const name = page.getByLabel('仓库名称')
  await name.fill('新仓')
  // Pressing the key on the button also gives it the focus, which must return there after the
  // question.
  await button(page, '返回').press('Enter')
  const question = page.getByRole('dialog')
  await expect(question).toHaveAccessibleName('确定退出吗?')
  // Enter comes first, as it would answer the question if a button of it had the focus. Three
  // steps forwards and four back then end one before the start, so the focus is pushed both ways.
  for (const key of ['Enter', 'Tab', 'Tab', 'Tab', 'Shift+Tab', 'Shift+Tab', 'Shift+Tab', 'Shift+Tab']) {
    await page.keyboard.press(key)
    await expect(question).toBeVisible()
  }
  await page.keyboard.press('Escape')
  await expect(question).toBeHidden()
  await expect(button(page, '返回')).toBeFocused()
  await expect(name).toHaveValue('新仓')
  expect(demo.company.stores.map(({ fullname }) => fullname)).not.toContain('新仓')
})

test('typing replaces the figure in a field, unless a second tap has put the caret into it', async ({ page }) => {
  await signIn(page)
  await button(page, '客户管理').tap()
  await button(page, '新增').tap()
  const opening = page.getByLabel('期初应收款')
  // Near the left edge, so that a caret put here stands before the first digit.
  const start = { x: 4, y: 10 }
  await opening.tap({ position: start })
  await page.keyboard.type('30')
  await expect(opening).toHaveValue('30')
  // Takes the focus away, so that the click below is a first one again.
  await page.getByLabel('客户名称').tap()
  await opening.click({ position: start })
  await page.keyboard.type('41')
  await expect(opening).toHaveValue('41')
  await opening.tap({ position: start })
  await page.keyboard.type('5')
  // The caret stood before 41. At the end the 5 would give 415, and replacing would give 5.
  await expect(opening).toHaveValue('541')
})
