import type { Page } from '@playwright/test'

/** Types a barcode as the scanner of a handheld terminal does. */
export const scan = (page: Page, code: string) => page.evaluate((code) => {
  for (const key of [...code, 'Enter']) {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  }
}, code)
