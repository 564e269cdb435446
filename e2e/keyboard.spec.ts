/*
 * Drives a numeric on-screen keyboard in two gallery pages and checks what reaches the fields, the
 * buttons below it and the log of events. The first group has single fields and covers touch,
 * mouse, hardware keys, scanned barcodes and speech. The second puts the keyboard among the lines
 * of a bill, where it must not cover the edited field or swallow a press meant for something else.
 * The hook for the whole file resets the demo first, then the hook of the group opens its page.
 * Each test types through one input and then reads the field, the keyboard's own display or the
 * log.
 */
import type { Locator, Page } from '@playwright/test'
import { centreOf, doubleTap, tapAt, tapsUnblocked } from './support/finger'
import { scan } from './support/scanner'
import { expect, test } from './support/test'
import { hearOnly, say } from './support/voice'

// Hooks of the file run before those of a group, so the demo is reset before a page is opened.
test.beforeEach(async ({ gallery }) => gallery.demo.reset())

/** Puts one finger after the other on the keys, and lifts them only when all are down. */
async function tapTogether(page: Page, ...keys: Locator[]) {
  const devtools = await page.context().newCDPSession(page)
  const touchPoints = []
  for (const [id, key] of keys.entries()) {
    touchPoints.push({ id, ...await centreOf(key) })
    // The list grows with each round: for two keys the first event carries finger 0, the second
    // fingers 0 and 1. The first finger is therefore still down when the second one lands.
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
  }
  while (touchPoints.length) {
    touchPoints.shift()
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints })
  }
}

test.describe('numeric keyboard', () => {
  const keyboard = (page: Page) => page.getByRole('group', { name: '数字键盘' })
  const key = (page: Page, name: string) => keyboard(page).getByRole('button', { name, exact: true })
  const input = (page: Page) => keyboard(page).locator('output')
  const field = (page: Page, label: string) => page.getByRole('button', { name: label })
  // This log belongs to the page. The output inside the keyboard shows only what is being typed.
  const events = (page: Page) => page.locator('.fields > output')

  test.beforeEach(async ({ page, gallery }) => {
    await hearOnly(page)
    await page.goto(`${gallery.url}/?only=XKeyboard`)
  })

  test('takes each key of two quick thumbs, and a tap on "完成" reaches nothing below the keyboard', async ({ page }) => {
    await field(page, '单价').tap()
    await tapTogether(page, key(page, '7'), key(page, '9'))
    await expect(input(page)).toHaveText('79')
    // The 5 is still held when "完成" goes down. It has to count all the same: 79 becomes 795.
    await tapTogether(page, key(page, '5'), key(page, '完成'))
    await expect(field(page, '单价')).toContainText('795')

    await field(page, '单价').tap()
    // Clearing and confirming stores 0. The mouse then enters 8, so the log gets one entry for
    // each of the three times the keyboard was confirmed.
    await key(page, '清除').tap()
    await key(page, '完成').tap()
    await field(page, '单价').click()
    await key(page, '8').click()
    await key(page, '完成').click()
    await expect(events(page)).toHaveText('单价 795, 单价 0, 单价 8')
    // The text of this button would no longer end in 0 if a tap had gone through the closing
    // keyboard.
    await expect(field(page, '保存')).toHaveText('保存 0')
  })

  test('a double tap on "完成" reaches nothing below the keyboard', async ({ page }) => {
    await field(page, '单价').tap()
    await key(page, '5').tap()
    // The point is measured once, before the first tap. The second tap lands on the same spot,
    // whatever is there by then.
    await doubleTap(page, await centreOf(key(page, '完成')))
    await expect(field(page, '单价')).toContainText('5')
    await expect(field(page, '保存')).toHaveText('保存 0')
  })

  test('stays open for its own keys and for another field, and closes after a touch elsewhere', async ({ page }) => {
    await field(page, '数量').tap()
    await key(page, '1').tap()
    await field(page, '盘点').tap()
    // Going to another field stores the first one: the 1 is reported without a tap on "完成".
    await expect(events(page)).toHaveText('数量 1')
    // After a touch elsewhere, the keyboard would be gone by then.
    await page.waitForTimeout(400)
    await expect(keyboard(page)).toContainText('盘点:')
    await expect(input(page)).toHaveText('0')
    await key(page, '4').tap()
    await page.waitForTimeout(400)
    await expect(input(page)).toHaveText('4')
    // This point is outside the keyboard. The 4 typed for "盘点" is dropped, as the last check of
    // the log shows: it still holds only "数量 1".
    await tapAt(page, { x: 20, y: 700 })
    await expect(keyboard(page)).toBeHidden()
    // For "盘点" the keyboard was a dialog. For the next field it is at the bottom of the screen again.
    await field(page, '数量').tap()
    await tapAt(page, { x: 200, y: 450 })
    await expect(keyboard(page)).toBeHidden()
    await expect(events(page)).toHaveText('数量 1')
  })

  test('takes digits from a hardware keyboard, but doesn\'t take a barcode for a quantity', async ({ page }) => {
    await field(page, '数量').tap()
    // Keys go to the focused element, so typing has to wait for the focus.
    await expect(keyboard(page)).toBeFocused()
    // Backspace takes the 7 from 36.7 and leaves "36.", which Enter stores as 36.
    await page.keyboard.type('36.7', { delay: 40 })
    await page.keyboard.press('Backspace')
    await page.waitForTimeout(50)
    await page.keyboard.press('Enter')
    await expect(events(page)).toHaveText('数量 36')

    await field(page, '数量').tap()
    await expect(keyboard(page)).toBeFocused()
    await scan(page, '6901234567892')
    // The 36 stored above is still there, with none of the 13 digits of the barcode added.
    await expect(input(page)).toHaveText('36')
  })

  test('a spoken number that comes late doesn\'t go into the next field', async ({ page }) => {
    await field(page, '数量').tap()
    await key(page, '语音').tap()
    // The text has the number in words and in digits. The field takes the digits, 350.
    await say(page, 0, '三十五箱350')
    await expect(input(page)).toHaveText('350')
    // Starts listening a second time, and "完成" comes before anything is said. The log shows the
    // order: the quantity is reported first, then the end of the speech.
    await key(page, '语音').tap()
    await key(page, '完成').tap()
    await expect(events(page)).toHaveText('speech, speech-end, speech, 数量 350, speech-end')
    await field(page, '单价').tap()
    // This answers the second listening, which began for "数量". The open field is "单价" by now and
    // has to keep its 128.4.
    await say(page, 1, '99')
    await expect(input(page)).toHaveText('128.4')
  })
})

test.describe('numeric keyboard among the lines of a bill', () => {
  const keyboard = (page: Page) => page.getByRole('group', { name: '数字键盘' })
  const field = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
  const input = (page: Page) => keyboard(page).locator('output')

  /** Presses the left end of an element, also if something covers it. */
  async function pressLeftEnd(page: Page, locator: Locator, delay = 0) {
    // Popups move with the keyboard.
    await (await locator.elementHandle())!.waitForElementState('stable')
    const { y } = await centreOf(locator)
    // The x is 5 from the left edge of the page, only the height comes from the element. The raw
    // mouse presses whatever lies at that point, while a click on the locator would wait for the
    // element to be uncovered.
    await page.mouse.click(5, y, { delay })
  }
  async function expectAbove(page: Page, locator: Locator) {
    await expect(async () => {
      // Both boxes are read in the same attempt because keyboard and page may still be moving. A
      // box that is missing makes the attempt fail, and it is tried again.
      const [below, above] = await Promise.all([keyboard(page).boundingBox(), locator.boundingBox()])
      expect(above!.y + above!.height).toBeLessThan(below!.y)
    }).toPass()
  }

  test.beforeEach(async ({ page, gallery }) => {
    await page.setViewportSize({ width: 360, height: 640 })
    await page.goto(`${gallery.url}/?only=XKeyboard-lines`)
  })

  test('the edited field stays visible, on the page and in a popup', async ({ page }) => {
    const last = field(page, '商品16数量')
    await last.tap()
    await expectAbove(page, last)
    await keyboard(page).getByRole('button', { name: '完成' }).tap()
    await expect(keyboard(page)).toBeHidden()
    await expect(page.getByText('商品16')).toBeInViewport()

    await field(page, '商品15').tap()
    const inPopup = page.getByRole('dialog').getByRole('button', { name: '单价' })
    await inPopup.tap()
    await expectAbove(page, inPopup)
  })

  test('a slow press on another field opens that one', async ({ page }) => {
    await field(page, '商品16数量').tap()
    await expectAbove(page, field(page, '商品16数量'))
    await field(page, '商品13数量').click({ delay: 600 })
    await expect(input(page)).toHaveText('12')
  })

  for (const opener of ['数量', '盘点']) {
    test(`the button that confirms the popup takes the typed number, a touch elsewhere drops it: ${opener}`, async ({ page }) => {
      await field(page, '商品5').tap()
      const popup = page.getByRole('dialog')
      const type = async (digit: string) => {
        await popup.getByRole('button', { name: opener }).tap()
        await keyboard(page).getByRole('button', { name: digit }).tap()
      }
      await type('7')
      // "备注" is a touch elsewhere: the 7 is dropped and the quantity stays 4.
      await pressLeftEnd(page, popup.getByText('备注'))
      await expect(keyboard(page)).toBeHidden()
      await expect(popup.getByRole('button', { name: '数量' })).toHaveText('数量4')
      await type('8')
      // Held for 600 ms, so the typed 8 has to outlast the time between press and release.
      await pressLeftEnd(page, popup.getByRole('button', { name: '确定' }), 600)
      await expect(page.locator('.editing-area > output')).toHaveText('8')
      await expect(keyboard(page)).toBeHidden()
    })
  }

  test('a scan ends the typing: the field keeps the typed number without the digits of the barcode', async ({ page }) => {
    await field(page, '商品3数量').tap()
    await keyboard(page).getByRole('button', { name: '6' }).tap()
    await scan(page, '6901234567892')
    // Only the 6 is stored. The barcode goes whole to the output of the page.
    await expect(field(page, '商品3数量')).toHaveText('6')
    await expect(page.locator('.editing-area > output')).toHaveText('6901234567892')
    await expect(keyboard(page)).toBeHidden()
  })

  test('a double tap on a field opens it and presses no key', async ({ page }) => {
    for (const [name, value] of [['商品10数量', '9'], ['商品5单价', '12.5']] as const) {
      // A trial does the checks of a tap, scrolling into view included, without tapping. The point
      // measured next is then one on the screen.
      await field(page, name).tap({ trial: true })
      await doubleTap(page, await centreOf(field(page, name)))
      await tapsUnblocked(page)
      // Each value is the one the field had before. A second tap that hit a key would have changed
      // it.
      await expect(input(page)).toHaveText(value)
      // Going back closes the keyboard and stays on the page, so the next round finds its field.
      await page.goBack()
      await expect(keyboard(page)).toBeHidden()
    }
  })
})
