/*
 * Walks through the pages of the menus as an operator who may only view, and opens the first
 * record where there is one. On each page it checks that no enabled button would write a bill and
 * that no broken value shows. Meanwhile two listeners count the open requests and collect
 * refusals, and the list of refusals has to be empty at the end. The count also tells when a page
 * has finished loading, which the checks need because they read the page without waiting.
 */
import type { Page, Request } from '@playwright/test'
import { hashPassword } from '../demo/passwords'
import { COSTS, powerMenus, View } from '../demo/records/powers'
import { button } from './support/controls'
import { expect, signInAs, test } from './support/test'

/** The buttons that begin or change a bill. Without the power for its type they would do nothing. */
const billing = /^(新开单|存草稿|提单|复制|收款|付款|调整)$/

const isCall = (request: Request) => request.url().includes('/api.qx')

async function expectCalm(page: Page, where: string) {
  // A button that shows but is disabled is allowed, so only enabled ones are collected.
  const offered = page.getByRole('button', { name: billing, disabled: false })
  // A soft check notes the failure with the name of the page and goes on, so one run reports all
  // the pages that fail.
  expect.soft(await offered.allTextContents(), where).toEqual([])
  expect.soft(await page.locator('.page-layer:not([inert])').innerText(), where).not.toMatch(/undefined|NaN/)
}

test('an operator who may only view is offered no button that writes a bill, and meets no refusal on any page', async ({ page, demo: { company } }) => {
  test.slow()
  const clerk = company.staff.find(({ username }) => username === 'stock')!
  const codes = powerMenus.flatMap(({ entries }) => entries.map(([code]) => code)).filter(code => code !== COSTS)
  // Each code is left with nothing but View, and the costs are left out altogether. The role
  // number is turned into text because the clerk's record holds it as text.
  company.roles.find(({ roleid }) => String(roleid) === clerk.roles)!.powers = Object.fromEntries(codes.map(code => [code, [View]]))
  clerk.passwordhash = hashPassword('123')
  const refused: string[] = []
  // Goes up when a request starts and down only after its answer has been examined. At zero, each
  // refusal so far is in the list.
  let asking = 0
  page.on('request', request => asking += Number(isCall(request)))
  page.on('requestfinished', async (request) => {
    if (!isCall(request)) return
    const { type, msg } = await (await request.response())!.json() as { type: string, msg: string }
    if (type === 'nopower_error') refused.push(`${request.url().split('&')[0]} ${msg}`)
    asking--
  })

  await page.goto('/')
  await signInAs(page, 'stock', '123')
  await expect(button(page, '商品管理')).toBeVisible()

  const top = page.locator('.page-layer:not([inert])')
  const pages = page.locator('.page-layer')
  const loaded = async (count: number) => {
    await expect(pages).toHaveCount(count)
    await expect.poll(() => asking).toBe(0)
  }
  /** Opens a page and the first record there, then goes back. */
  const look = async (title: string) => {
    const before = await pages.count()
    await button(page, title).tap()
    await loaded(before + 1)
    await expectCalm(page, title)
    // Takes the first enabled record of any of the three kinds of list. Buttons with aria-expanded
    // are left out.
    const record = top.locator('button:is(.selector-item, .goods-item, .report__count):enabled:not([aria-expanded])').first()
    // A unit opens in a dialog, not on a page of its own.
    if (title !== '单位管理' && await record.isVisible()) {
      await record.tap()
      await loaded(before + 2)
      await expectCalm(page, `${title}, 第一条`)
    }
    // Goes back one page at a time: from three open pages to one takes two rounds, each waiting
    // for its page to go.
    for (let open = await pages.count(); open > before; open--) {
      await button(page, '返回').tap()
      await expect(pages).toHaveCount(open - 1)
    }
  }
  const titles = () => top.locator('.grid-text').allTextContents()

  for (const title of await titles()) if (title !== '更多') await look(title)
  await button(page, '更多').tap()
  await expect(button(page, '单位管理')).toBeVisible()
  for (const title of await titles()) await look(title)
  await button(page, '返回').tap()
  await button(page, '设置').tap()
  for (const title of ['参数设置', '打印设置', '系统重建', '操作日志']) await look(title)
  // Waits for the last answers, which could still bring a refusal, before the list is judged.
  await loaded(await pages.count())
  expect(refused).toEqual([])
})
