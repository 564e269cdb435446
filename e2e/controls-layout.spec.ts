/*
 * Checks how popups, dialogs, folding panels, movable tiles, pagers and wheels respond to real
 * gestures. Most tests open a gallery page through `?only=`; where it matters what lies under the
 * finger, they turn an element into coordinates and tap or drag there. Such points go stale as
 * soon as the layout moves, so the tests wait for a visible state before they measure or go on.
 * Many pages write what happened to an `output` element, which the tests compare.
 */
import type { Locator, Page } from '@playwright/test'
import { centreOf, doubleTap, finger, tapAt, tapsUnblocked } from './support/finger'
import { expect, signIn, test } from './support/test'

/**
 * A string means the first element that contains this text; a locator is used as it is.
 */
const centre = (page: Page, target: string | Locator) => centreOf(typeof target === 'string' ? page.getByText(target).first() : target)

/** Taps twice on the row with this text. The second tap would hit whatever the first one opens. */
async function doubleTapOn(page: Page, text: string) {
  // A trial click scrolls to the row and waits until it is still and uncovered, but doesn't press.
  // The height measured next is therefore final.
  await page.getByText(text).first().click({ trial: true })
  const { y } = await centre(page, text)
  await doubleTap(page, { x: 300, y })
}

test('a popup asks its page to close it', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XPopup`)
  const popup = page.getByRole('dialog')
  const mask = { x: 195, y: 60 }

  await doubleTapOn(page, 'middle, fixed')
  await tapsUnblocked(page)
  // The second tap fell on the open popup or its mask and must not have closed it.
  await expect(popup).toBeVisible()
  await tapAt(page, mask)
  await expect(popup).toBeHidden()

  await page.getByRole('button', { name: 'middle, insert', exact: true }).tap()
  await expect(popup).toBeVisible()
  await tapAt(page, mask)
  // While the popup is still fading out, taps already reach the page.
  const below = await popup.getByRole('button', { name: '关闭' }).evaluate(async (button: HTMLElement) => {
    button.click()
    // Waits for one frame inside the page. Click and check share one `evaluate`, since a round
    // trip to the test could outlast the fading.
    await new Promise(requestAnimationFrame)
    return [button.isConnected, Boolean(document.elementFromPoint(30, 60)?.closest('.x-popup'))]
  })
  // The first value shows that the popup is still in the document. Without it, the second would
  // also be false for a popup that had already been removed.
  expect(below).toEqual([true, false])
  await expect(popup).toBeHidden()
})

test('a bottom popup rises above the keyboard', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XPopup`)
  await page.getByRole('button', { name: 'bottom', exact: true }).tap()
  const popup = page.getByRole('dialog')
  // `offsetHeight` ignores transforms, so a popup that is still sliding gives its full height.
  const height = () => popup.locator('.x-popup__body').evaluate((element: HTMLElement) => element.offsetHeight)
  await expect(popup).toBeVisible()
  const before = await height()
  await popup.getByText('键盘打开').tap()
  // A body of 300 pixels has to grow to 560, and then return to exactly 300.
  await expect.poll(height).toBe(before + 260)
  await popup.getByText('键盘关闭').tap()
  await expect.poll(height).toBe(before)
})

test('closing a modal dialog switches off the page\'s flag that opened it', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XModal`)
  const form = page.getByRole('dialog', { name: '添加客户' })
  const open = () => page.getByRole('button', { name: 'form' }).tap()

  await open()
  // The name is still empty, so the page refuses and the form stays open for the next attempt.
  await form.getByRole('button', { name: '确定' }).tap()
  await expect(page.locator('output')).toHaveText('refused')
  await form.getByLabel('名称').fill('新客户')
  await form.getByRole('button', { name: '确定' }).tap()
  await expect(form).toBeHidden()

  // The ways are functions, so that each one starts only in its own round, once the form is open.
  for (const close of [
    () => form.getByRole('button', { name: '取消' }).tap(),
    () => form.getByRole('button', { name: '关闭' }).tap(),
    () => page.evaluate(() => history.back()),
  ]) {
    await open()
    // Checked first, because `flag off` alone could be left from before the form was opened.
    await expect(page.getByText('flag on')).toBeVisible()
    await close()
    await expect(form).toBeHidden()
    await expect(page.getByText('flag off')).toBeVisible()
  }
})

test('a question takes the focus from the page and closes with its answer', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XModal`)
  const question = page.getByRole('dialog', { name: '是否确认删除？' })
  await page.getByRole('button', { name: 'question' }).click()
  // If the focus stayed on the page's button, the next Enter would press that button again.
  await expect(question).toBeFocused()
  await question.getByRole('button', { name: '确定' }).focus()
  // A scanner may type another Enter while the dialog fades out.
  await Promise.all([page.keyboard.press('Enter'), page.keyboard.press('Enter')])
  await expect(question).toBeHidden()
  await expect(page.locator('output')).toHaveText('confirm')
})

test('a double tap does not answer the dialog that it opens', async ({ page, gallery }) => {
  // On a screen of this height the dialog's buttons appear under the finger.
  await page.setViewportSize({ width: 390, height: 480 })
  await page.goto(`${gallery.url}/?only=XModal`)
  await doubleTapOn(page, 'form')
  const form = page.getByRole('dialog', { name: '添加客户' })
  await expect(form).toBeVisible()
  // Had the second tap hit 确定, the empty form would have put `refused` here.
  await expect(page.locator('output')).toBeEmpty()
})

test('a dialog on a tab page covers the tab bar', async ({ page }) => {
  await signIn(page)
  const tab = page.getByRole('button', { name: '设置' })
  const { y } = (await tab.boundingBox())!
  await tab.click()
  await page.getByRole('button', { name: '拨打' }).click()
  const dialog = page.getByRole('dialog', { name: '联系客服' })
  // Waits until the dialog is in place and its button can be reached, without pressing it.
  await dialog.getByRole('button', { name: '取消' }).click({ trial: true })
  // A tap at bare coordinates doesn't wait for the tab to be uncovered, as a tap on a locator
  // would. It has to hit whatever lies on top.
  await page.touchscreen.tap(30, y + 20)
  await expect(dialog).toBeVisible()
  await dialog.getByRole('button', { name: '取消' }).click()
  // The same point now reaches the tab bar, which shows that the earlier tap was aimed well and
  // was stopped by the dialog.
  await page.touchscreen.tap(30, y + 20)
  await expect(page.getByText('今日销售数据')).toBeVisible()
})

test('panels fold, grow with their content and report each tap', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XCollapse`)
  const bill = page.locator('[data-state="panels of a bill"]')
  await bill.getByRole('button', { name: '添加一行' }).tap()
  await expect(bill.getByText('第3行')).toBeInViewport({ ratio: 1 })
  await bill.getByRole('button', { name: '收款' }).tap()
  await expect(bill.locator('output')).toHaveText('goods, 1')
  await bill.getByRole('button', { name: '商品' }).tap()
  await expect(bill.getByText('第1行')).toBeHidden()
  await bill.getByRole('button', { name: '更多 is closed' }).tap()
  await expect(bill.getByText('送货地址')).toBeVisible()
  // Folding 商品 has taken `goods` out of the list, and opening 更多 has added nothing to it.
  await expect(bill.locator('output')).toHaveText('1')

  const accordion = page.locator('[data-state^="accordion"]')
  await accordion.getByRole('button', { name: '第3段' }).tap()
  await expect(accordion.getByText('内容3')).toBeVisible()
  await expect(accordion.getByText('内容1')).toBeHidden()
})

test('a held tile can be moved by touch without scrolling the page; a cancelled touch releases it', async ({ page, gallery }) => {
  await page.setViewportSize({ width: 390, height: 400 })
  await page.goto(`${gallery.url}/?only=DragSorts`)
  const order = page.locator('output')
  const scrolled = () => page.locator('.x-page__main').evaluate(element => element.scrollTop)
  const held = page.locator('.drag-sorts__cell--dragged')
  const touch = await finger(page)

  // Both places are measured before the finger goes down, because the tiles shift during the drag.
  const first = await centre(page, '销售概况')
  const third = await centre(page, '商品排行')
  await touch.down(first)
  // The move must wait for this: a finger that sets off earlier makes a swipe, which scrolls the
  // page instead.
  await expect(held).toBeVisible()
  await touch.move(first, third)
  await expect(order).toHaveText('销售趋势 商品排行 销售概况 客户分析 职员分析')
  // A finger going up would scroll the page down, so 60 pixels of it would show in `scrollTop` if
  // the page followed.
  await touch.move(third, { x: third.x, y: third.y - 60 })
  await touch.up()
  await expect(held).toBeHidden()
  expect(await scrolled()).toBe(0)

  const last = await centre(page, '职员分析')
  await touch.down(last)
  await expect(held).toBeVisible()
  await touch.cancel()
  await expect(held).toBeHidden()

  // A quick swipe that begins on a tile scrolls the page. On a busy machine the swipe may be too slow, and is repeated.
  await expect(async () => {
    await touch.down(last)
    await touch.move(last, { x: last.x, y: last.y - 80 })
    await touch.up()
    // A failed attempt leaves the page at 0, so `last` still lies on the tiles for the next one.
    expect(await scrolled()).toBeGreaterThan(0)
  }).toPass()
})

test('only a short tap on its badge hides a tile', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=DragSorts`)
  const tile = page.locator('.drag-sorts__cell', { hasText: '销售趋势' }).first()
  const touch = await finger(page)
  const icon = await centre(page, tile.locator('.drag-sorts__icon'))
  const badge = await centre(page, tile.locator('img'))
  // None of these may hide the tile: a short and a long touch beside the badge, and a long one on
  // it. The tap that follows uses the same point of the badge, so only its length differs.
  for (const [{ x, y }, held] of [[icon, 50], [icon, 450], [badge, 450]] as const) {
    await touch.down({ x, y })
    await page.waitForTimeout(held)
    await touch.up()
  }
  // The label names what a tap would do, so 隐藏 means that the tile is still shown.
  await expect(tile.getByRole('button', { name: '隐藏销售趋势' })).toBeVisible()
  await page.touchscreen.tap(badge.x, badge.y)
  await expect(tile.getByRole('button', { name: '显示销售趋势' })).toBeVisible()
})

test('a pager and a wheel can be turned by mouse', async ({ page, gallery }) => {
  const drag = async (target: Locator, x: number, y: number) => {
    // Hovering scrolls the target into view and waits until it is still, so that its centre can be
    // relied on.
    await target.hover()
    const middle = await centreOf(target)
    // The way across is split around the centre: 240 runs from 120 left of it to 120 right of it.
    // `y` counts in full from the centre.
    await page.mouse.move(middle.x - x / 2, middle.y)
    await page.mouse.down()
    await page.mouse.move(middle.x + x / 2, middle.y + y, { steps: 5 })
    await page.mouse.up()
  }
  await page.goto(`${gallery.url}/?only=XSwiper`)
  // A slow drag turns the page only if it is longer than half of the width.
  await drag(page.getByText('三月'), 240, 0)
  await expect(page.getByText('二月')).toBeInViewport({ ratio: 1 })

  await page.goto(`${gallery.url}/?only=XPickerDateRange`)
  await page.getByRole('button', { name: '单据日期' }).click()
  // Pulling the wheel down brings an earlier month to the middle, so December is no longer chosen.
  await drag(page.getByRole('button', { name: '12月' }), 0, 45)
  await expect(page.getByRole('button', { name: '开始时间' })).not.toContainText('-12-')
})

test('tiles can be moved, hidden and shown by mouse', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=DragSorts`)
  const grid = page.locator('[data-state^="the page hands"]')
  await grid.getByRole('button', { name: '隐藏销售趋势' }).click()
  await grid.getByRole('button', { name: '显示毛利' }).click()
  // A hidden tile leaves the order, and one that is shown again joins at its end.
  await expect(grid.locator('output')).toHaveText('销售概况 商品排行 客户分析 职员分析 毛利')

  // The tiles are still moving to their new places.
  await expect(async () => expect((await centre(page, '毛利')).x).toBeLessThan(60)).toPass()
  // A tile can also be dragged by its badge, and isn't hidden then.
  const held = grid.getByRole('button', { name: '隐藏毛利' })
  const [from, to] = [await centre(page, held), await centre(page, grid.getByRole('button', { name: '隐藏销售概况' }))]
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  await expect(page.locator('.drag-sorts__cell--dragged')).toBeVisible()
  await page.mouse.move(to.x, to.y, { steps: 5 })
  await page.mouse.up()
  // 毛利 is now first and still listed, so the press on its badge moved it and didn't hide it.
  await expect(grid.locator('output')).toHaveText('毛利 销售概况 商品排行 客户分析 职员分析')
})
