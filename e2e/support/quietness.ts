import type { Page, Request } from '@playwright/test'

/** Gives a function that waits until the page has sent no request for a moment. */
export function quietness(page: Page) {
  const open = new Set<Request>()
  let since = Date.now()
  const note = (change: (request: Request) => void) => (request: Request) => {
    change(request)
    since = Date.now()
  }
  page.on('request', note(request => open.add(request)))
  for (const end of ['requestfinished', 'requestfailed'] as const) page.on(end as 'requestfinished', note(request => open.delete(request)))
  return async () => {
    since = Date.now()
    while (open.size || Date.now() - since < 100) await page.waitForTimeout(20)
  }
}
