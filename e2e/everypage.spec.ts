import type { Page } from '@playwright/test'
import { newCompany } from '../demo/records/company'
import { RouteTable } from '../src/core/routes'
import { quietness } from './support/quietness'
import { expect, test } from './support/test'

declare const openView: (name: string) => void

/** It has a name and no page. */
const without = new Set(['posteditor'])
const views = [...RouteTable.keys()].filter(view => !without.has(view))

/** The first text that ends off the screen and that nothing brings into sight. */
function textBeyond(page: Element): string | undefined {
  const elsewhere = '.x-swipe-row__action, .x-pager__page, .x-drawer'
  return [...page.querySelectorAll('*')].find(element => element.children.length === 0 && element.textContent?.trim()
    && element.getBoundingClientRect().right > innerWidth + 1 && !element.closest(elsewhere))?.textContent?.trim()
}

/** Goes back, once more where that closed something on the page, and in spite of a question. */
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
    // One that turns the screen draws itself only then.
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

test.describe('every page opens, whatever the service has to say', () => {
  test.beforeEach(async ({ page, gallery }) => {
    gallery.demo.reset()
    test.setTimeout(180_000)
    await page.goto(`${gallery.url}/?only=page`)
    await expect(page.locator('.x-form__row')).toBeVisible()
  })

  // The service goes on to other tests.
  test.afterEach(({ gallery }) => gallery.demo.reset())

  test('with the records of a company that is fond of long names', async ({ page, gallery: { demo: { company } } }) => {
    for (const record of [company.dealers, company.goods, company.stores, company.staff, company.accounts, company.levels, company.roles].flat()) {
      record.fullname += '宁波市鄞州区百丈东路一千零八十八号联合机电设备安装有限公司第三项目部'
    }
    await openAll(page)
  })

  test('with a company that has none yet', async ({ page, gallery }) => {
    const { company } = gallery.demo
    const { staff, roles, settings, profileid, realcompanyname, cellphone } = company
    Object.assign(company, newCompany(profileid, realcompanyname, cellphone, new Date()), { staff, roles, settings })
    await openAll(page)
  })

  test('with a service that refuses everything', async ({ page }) => {
    await page.route('**/api.qx*', route => route.fulfill({ json: { type: 'error', reqid: '', msg: '服务暂停', data: null } }))
    await openAll(page)
  })
})
