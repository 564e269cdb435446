/*
 * Tests voice input on a sales bill with finished transcripts in place of sound. The replacement
 * must be set up before the page loads, so hearOnly precedes signIn. After each tap on 语音, say
 * speaks to the newest recognition, at -1.
 */
import { button } from './support/controls'
import { expect, signIn, test } from './support/test'
import { hearOnly, say } from './support/voice'

test('spoken products go into the bill in the spoken unit; if no single product matches, the page says why', async ({ page }) => {
  await hearOnly(page)
  await signIn(page)
  await button(page, '销售').tap()
  const lines = page.locator('.goods__item')
  for (const [phrase, line] of [
    ['添加羊角锤三盒。', /羊角锤.*￥118.8\/盒.*3盒/],
    ['五孔插座二十', /五孔插座.*￥8.2\/只.*20只/],
    ['PPR三通一百个', /PPR三通.*￥1.9\/个.*100个/],
  ] as const) {
    await button(page, '语音').tap()
    await say(page, -1, phrase)
    await expect(lines.last()).toContainText(line)
  }
  // Several products, none, and one with several specifications: none of these may add a line, so
  // the count stays at three below.
  for (const [phrase, answer] of [
    ['螺丝刀三把', '有多个商品符合“螺丝刀三把”'],
    ['可乐三箱', '未找到商品，输入语音为：可乐三箱'],
    ['分体雨衣两套', '“分体雨衣”有多种规格'],
  ] as const) {
    await button(page, '语音').tap()
    await say(page, -1, phrase)
    await expect(page.getByText(answer)).toBeVisible()
  }
  await expect(lines).toHaveCount(3)
})

test('a browser without speech recognition says so', async ({ page }) => {
  // Hides the standard name and the prefixed one, as a page may use either.
  await page.addInitScript(() => Object.assign(window, { SpeechRecognition: undefined, webkitSpeechRecognition: undefined }))
  await signIn(page)
  await button(page, '销售').tap()
  await button(page, '语音').tap()
  await expect(page.getByText('此设备不支持语音输入')).toBeVisible()
})
