import type { Page } from '@playwright/test'

/** What a handheld terminal's scanner types. */
export const scan = (page: Page, code: string) => page.evaluate((code) => {
  for (const key of [...code, 'Enter']) {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  }
}, code)
