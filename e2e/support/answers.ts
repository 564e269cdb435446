import type { Page } from '@playwright/test'

/** Keeps the matching calls waiting until the returned function is called: what is done meanwhile happens before the answer, however slow the machine is. */
export async function holdAnswers(page: Page, calls: string | RegExp) {
  let release = () => {}
  const released = new Promise<void>(resolve => release = resolve)
  await page.route(calls, async (route) => {
    await released
    await route.continue()
  })
  return release
}
