import { fileURLToPath } from 'node:url'
import { expect, type Page, test as base } from '@playwright/test'
import { startDemo } from '../../demo/server'

type Running = Awaited<ReturnType<typeof startDemo>>

const built = (folder: string) => fileURLToPath(new URL(`../../${folder}`, import.meta.url))

/** Playwright scrolls a covered target to and fro, which would turn a pager. With a pager on the page, it waits until taps are no longer blocked. */
const calm = (page: Page) =>
  page.addLocatorHandler(page.locator('body:has(.page-layer:not([inert]) .x-pager) > .resting'), async () => {})

/** Each worker has its own demo services. `demo` starts each test with the same records; tests of the gallery reset its service themselves. */
export const test = base.extend<{ demo: Running['demo'], otherPhone: Page }, { service: Running, gallery: Running }>({
  service: [async ({}, use) => {
    const service = await startDemo({ port: 0, root: built('dist') })
    await use(service)
    await service.close()
  }, { scope: 'worker' }],

  gallery: [async ({}, use) => {
    const service = await startDemo({ port: 0, root: built('.cache/gallery') })
    await use(service)
    await service.close()
  }, { scope: 'worker' }],

  demo: [async ({ service }, use) => {
    service.demo.reset()
    await use(service.demo)
  }, { auto: true }],

  baseURL: async ({ service }, use) => use(service.url),

  page: async ({ page }, use) => {
    await calm(page)
    await use(page)
  },

  otherPhone: async ({ browser }, use) => {
    const page = await browser.newPage()
    await calm(page)
    await use(page)
    await page.close()
  },
})

export { expect }

/** Fills in the login page. */
export async function signInAs(page: Page, username: string, password: string) {
  await page.getByPlaceholder('请输入手机号').fill(username)
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('button', { name: '登录', exact: true }).tap()
}

/** Signs in as the demo account and waits for the home tab. */
export async function signIn(page: Page) {
  await page.goto('/')
  await page.getByRole('button', { name: '体验一下' }).click()
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible()
}
