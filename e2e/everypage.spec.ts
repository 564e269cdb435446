import type { Page } from '@playwright/test'
import { newCompany } from '../demo/records/company'
import { RouteTable } from '../src/core/routes'
import { quietness } from './support/quietness'
import { expect, test } from './support/test'

declare const openView: (name: string) => void

/** Views that have a name but no page. */
const without = new Set(['posteditor'])
const views = [...RouteTable.keys()].filter(view => !without.has(view))

/** The first text that reaches over the right edge, apart from those that a swipe or a button moves onto the screen. */
function textBeyond(page: Element): string | undefined {
  const elsewhere = '.x-swipe-row__action, .x-pager__page, .x-drawer'
  return [...page.querySelectorAll('*')].find(element => element.children.length === 0 && element.textContent?.trim()
    && element.getBoundingClientRect().right > innerWidth + 1 && !element.closest(elsewhere))?.textContent?.trim()
}

/** Goes back to the first page. The first press may only close something on the page; a question before leaving is confirmed. */
async function leaves(page: Page) {
  for (let presses = 0; presses < 2; presses++) {
    await page.goBack()
    const leave = page.getByRole('button', { name: '继续退出' })
    if (await leave.isVisible()) await leave.click()
    if (await expect(page.locator('.page-layer')).toHaveCount(1, { timeout: 1000 }).then(() => true, () => false)) return true
  }
  return false
}

/** Opens each page by its name as a menu would, without a record, and goes back from it. */
async function openAll(page: Page) {
  const wrong: string[] = []
  const errors: string[] = []
  page.on('pageerror', error => errors.push(error.message))
  const quiet = quietness(page)
  const layer = page.locator('.page-layer').last()
  for (const view of views) {
    await page.evaluate(name => openView(name), view)
    const shown = await expect(page.locator('.page-layer')).toHaveCount(2).then(() => true, () => false)
    if (!shown) {
      wrong.push(`${view}: no page`)
      continue
    }
    await quiet()
    // A page that turns the screen draws its content only after the turn.
    const seen = async () => (await layer.innerText()).trim() !== '' || await layer.locator('svg, img, canvas').count() > 0
    if (!await expect.poll(seen, { timeout: 5000 }).toBe(true).then(() => true, () => false)) wrong.push(`${view}: blank`)
    const text = await layer.innerText()
    const odd = /undefined|NaN|\[object|\bnull\b/.exec(text)
    if (odd) wrong.push(`${view}: "${text.slice(Math.max(0, odd.index - 20), odd.index + 20)}"`)
    const cut = await layer.evaluate(textBeyond)
    if (cut) wrong.push(`${view}: "${cut}" reaches over the edge`)
    if (errors.length) wrong.push(`${view}: ${errors.splice(0).join(', ')}`)
    if (!await leaves(page)) {
      wrong.push(`${view}: back leads nowhere`)
      await page.reload()
    }
  }
  expect(wrong).toEqual([])
}

test.describe('every page opens', () => {
  test.beforeEach(async ({ page, gallery }) => {
    gallery.demo.reset()
    // Each test opens some 130 pages, which takes a slow machine minutes.
    test.setTimeout(900_000)
    await page.goto(`${gallery.url}/?only=page`)
    await expect(page.locator('.x-form__row')).toBeVisible()
  })

  // Other tests use the same service.
  test.afterEach(({ gallery }) => gallery.demo.reset())

  test('for a company with long names everywhere', async ({ page, gallery: { demo: { company } } }) => {
    for (const record of [company.dealers, company.goods, company.stores, company.staff, company.accounts, company.levels, company.roles].flat()) {
      record.fullname += '宁波市鄞州区百丈东路一千零八十八号联合机电设备安装有限公司第三项目部'
    }
    await openAll(page)
  })

  test('for a new company without records', async ({ page, gallery }) => {
    const { company } = gallery.demo
    const { staff, roles, settings, profileid, realcompanyname, cellphone } = company
    Object.assign(company, newCompany(profileid, realcompanyname, cellphone, new Date()), { staff, roles, settings })
    await openAll(page)
  })

  test('while the service refuses every call', async ({ page }) => {
    await page.route('**/api.qx*', route => route.fulfill({ json: { type: 'error', reqid: '', msg: '服务暂停', data: null } }))
    await openAll(page)
  })
})
