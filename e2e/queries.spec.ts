/*
 * Exercises the controls that narrow down a query: a date-range picker with wheels, a search bar
 * and a row of segmented tabs. The picker is turned by simulated fingers under a controlled clock,
 * since both the default range and the way a wheel reads a touch depend on time. The search bar
 * and the tabs write their events into an output, which shows what they reported and also what
 * they kept to themselves.
 */
import type { Locator, Page } from '@playwright/test'
import { centreOf, finger, swipe, tapAt } from './support/finger'
import { expect, test } from './support/test'

/** Throws a wheel: it goes on turning after the finger has left. */
async function fling(page: Page, wheel: Locator, distance: number) {
  const from = await centreOf(wheel)
  await swipe(page, from, { ...from, y: from.y + distance })
}

/** Moves a wheel, and rests before the finger lifts: a movement within the last 300 ms would throw the wheel. */
async function drag(page: Page, wheel: Locator, distance: number) {
  const touch = await finger(page)
  const from = await centreOf(wheel)
  const to = { ...from, y: from.y + distance }
  await touch.down(from)
  await touch.move(from, to)
  await page.waitForTimeout(350)
  // Moves by one more pixel after the rest. The last movement is then a tiny one, and the wheel
  // stays where it was dragged.
  await touch.move(to, { ...to, y: to.y + 1 })
  await touch.up()
}

test.describe('date-range picker', () => {
  const picker = (page: Page) => page.getByRole('dialog', { name: '选择日期' })
  const button = (page: Page, name: string) => picker(page).getByRole('button', { name })
  const row = (page: Page, name: string) => page.getByRole('button', { name })

  test.beforeEach(async ({ page, gallery }) => {
    // The clock is set before the page opens. The default range depends on it: 2026-12-18 to
    // 2026-12-25.
    await page.clock.setFixedTime(new Date('2026-12-25T23:30:00+08:00'))
    await page.goto(`${gallery.url}/?only=XPickerDateRange`)
  })

  test('the 31st of a month with 30 days becomes the first of the next month, and the wheels move there', async ({ page }) => {
    await row(page, '单据日期').tap()
    await button(page, '上月').tap()
    await button(page, '结束时间').tap()
    await expect(button(page, '结束时间')).toContainText('2026-11-30')
    // "上月" has set the range to November, and the wheel of days still offers a 31st. November 31
    // counts on into December 1.
    await button(page, '31日').tap()
    await expect(button(page, '结束时间')).toContainText('2026-12-01')
    await expect(picker(page).locator('.van-picker-column__item--selected')).toHaveText(['2026年', '12月', '1日'])
    await button(page, '确定').tap()
    await expect(row(page, '单据日期')).toContainText('2026-11-01 ~ 2026-12-01')
  })

  test('turning a wheel by finger changes the range, and a new range turns the wheels', async ({ page }) => {
    // The clock has to run: by the time, a wheel tells a throw from a drag.
    await page.clock.setSystemTime(new Date('2026-12-25T12:00:00+08:00'))
    const day = picker(page).locator('.van-picker-column').last()
    /** The date that is drawn inside the frame, whichever rows are marked as selected. */
    const shown = () => picker(page).locator('.van-picker__columns').evaluate((columns) => {
      const { top, height } = columns.getBoundingClientRect()
      return [...columns.querySelectorAll('.van-picker-column')].map((column) => {
        const { left, width } = column.getBoundingClientRect()
        // Looks through everything drawn at the middle of the column and takes the list item
        // there. The parts are joined to one text, such as 2026年11月1日.
        const row = document.elementsFromPoint(left + width / 2, top + height / 2).find(element => element.matches('li'))
        return row?.textContent
      }).join('')
    })
    await row(page, '单据日期').tap()
    // The picker has to be fully in view before the centre of a wheel is measured.
    await expect(day).toBeInViewport({ ratio: 1 })
    // Pulling down goes back in time: 80 pixels are two rows, from the 18th to the 16th.
    await drag(page, day, 80)
    await expect(button(page, '开始时间')).toContainText('2026-12-16')
    await button(page, '上月').tap()
    // Polled, because the wheels take some time to turn to the new range.
    await expect.poll(shown).toBe('2026年11月1日')
    await button(page, '结束时间').tap()
    await expect.poll(shown).toBe('2026年11月30日')
    // One row up from November 30 is the 31st, which becomes December 1 as in the test above.
    await drag(page, day, -40)
    await expect(button(page, '结束时间')).toContainText('2026-12-01')
    await expect.poll(shown).toBe('2026年12月1日')
  })

  test('a wheel that is still turning changes the date for which it was turned, also when "确定" is tapped', async ({ page }) => {
    const years = picker(page).locator('.van-picker-column').first()
    await row(page, '单据日期').tap()
    await expect(years).toBeInViewport({ ratio: 1 })
    // The wheel is still turning when "结束时间" is tapped. The year it reaches belongs to the start
    // date, and the end date must stay as it was.
    await fling(page, years, 60)
    await button(page, '结束时间').tap()
    await expect(button(page, '开始时间')).not.toContainText('2026')
    await expect(button(page, '结束时间')).toContainText('2026-12-25')
    await fling(page, years, 60)
    await button(page, '确定').tap()
    // Where a throw ends depends on its speed, so the pattern accepts several years. 2026 isn't
    // among them: both wheels must have moved, and month and day must be unchanged.
    await expect(row(page, '单据日期')).toContainText(/20[12][0-5]-12-18 ~ 20[12][0-5]-12-25/)
  })

  test('"取消", the mask and the back key close the picker without a choice', async ({ page }) => {
    for (const leave of [
      () => button(page, '取消').tap(),
      () => tapAt(page, { x: 200, y: 350 }),
      () => page.goBack(),
    ]) {
      await row(page, '单据日期').tap()
      await expect(button(page, '开始时间')).toContainText('2026-12-18')
      await button(page, '本年').tap()
      // Changes the range first, so that there is something to discard. The next round finds
      // 2026-12-18 again only if it was dropped.
      await expect(button(page, '开始时间')).toContainText('2026-01-01')
      await page.clock.setFixedTime(new Date('2026-12-25T23:31:00+08:00'))
      await leave()
      await expect(picker(page)).toBeHidden()
      await page.clock.setFixedTime(new Date('2026-12-25T23:30:00+08:00'))
    }
    await expect(row(page, '单据日期')).toContainText('2026-12-18 ~ 2026-12-25')
  })
})

test.describe('search bar', () => {
  const events = (page: Page) => page.locator('output')

  test('opens over the page, takes a text, confirms, clears and closes', async ({ page, gallery }) => {
    await page.goto(`${gallery.url}/?only=XSearchbar`)
    const opener = page.getByRole('button', { name: '打开搜索' })
    const field = page.getByRole('searchbox', { name: '商品(名称/货号)' })
    await opener.tap()
    await expect(field).toBeFocused()
    await page.keyboard.type('永兴')
    // Typing alone reports nothing. The search is confirmed only by Enter.
    await expect(events(page)).toBeEmpty()
    await page.keyboard.press('Enter')
    await expect(field).toBeHidden()
    await expect(events(page)).toHaveText('confirm 永兴')

    await opener.tap()
    await expect(field).toHaveValue('永兴')
    await page.getByRole('button', { name: '清空' }).last().tap()
    await expect(field).toBeFocused()
    await page.keyboard.type('5')
    // A tap beside the search bar closes it and keeps the 5 as text, but doesn't confirm: the log
    // at the end has no entry for it.
    await tapAt(page, { x: 200, y: 700 })
    await expect(field).toBeHidden()
    await expect(opener).toContainText('5')

    await opener.tap()
    await page.goBack()
    await expect(field).toBeHidden()
    await expect(events(page)).toHaveText('confirm 永兴, clear')
  })

  test('the Enter key that ends the input of a Chinese word doesn\'t start the search', async ({ page, gallery }) => {
    await page.goto(`${gallery.url}/?only=XSearchbar`)
    const field = page.getByRole('searchbox').first()
    const devtools = await page.context().newCDPSession(page)
    await field.focus()
    await devtools.send('Input.imeSetComposition', { text: 'yongxing', selectionStart: 8, selectionEnd: 8 })
    // A key that the input method handles itself arrives with this code.
    await devtools.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', code: 'Enter', windowsVirtualKeyCode: 229 })
    // Ends the composition: the chosen word replaces the letters. The log is still empty, so the
    // Enter key before it wasn't taken for a search.
    await devtools.send('Input.insertText', { text: '永兴' })
    await expect(field).toHaveValue('永兴')
    await expect(events(page)).toBeEmpty()

    await devtools.send('Input.imeSetComposition', { text: 'wen', selectionStart: 3, selectionEnd: 3 })
    // Clears while letters are still being composed. They must go too, and not come back into the
    // field.
    await page.getByRole('button', { name: '清空' }).tap()
    await expect(field).toHaveValue('')
    await devtools.send('Input.imeSetComposition', { text: 'milk', selectionStart: 4, selectionEnd: 4 })
    // Here the search starts in the middle of a composition, and takes the letters as they stand.
    await page.getByRole('button', { name: '搜索', exact: true }).tap()
    await expect(events(page)).toHaveText('clear, confirm milk')
  })
})

test('segmented tabs report each tap and each change', async ({ page, gallery }) => {
  await page.goto(`${gallery.url}/?only=XScrollSegmented`)
  const chip = (name: string) => page.getByRole('button', { name, exact: true })
  await chip('黑').tap()
  await chip('黑').tap()
  await chip('第一个').tap()
  // "第一个" selects "白" and brings it into view without a report: the log below ends with the second
  // tap on "黑", which was a click but no change.
  await expect(chip('白')).toHaveAttribute('aria-pressed', 'true')
  await expect(chip('白')).toBeInViewport({ ratio: 1 })
  await expect(page.locator('output')).toHaveText('click 黑, change 黑, click 黑')
})
