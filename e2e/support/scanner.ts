import type { Page } from '@playwright/test'

/** Types a barcode as the scanner of a handheld terminal does. */
export const scan = (page: Page, code: string) => page.evaluate((code) => {
  for (const key of [...code, 'Enter']) {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
  }
}, code)

/**
 * Scans into the focused field, where the app tells a scanner from a person by its speed. All keys are sent at once
 * with the times of a scanner, so that a busy machine doesn't slow them down. `gap` is the time from key to key, in milliseconds.
 */
export async function scanIntoField(page: Page, code: string, gap = 10) {
  const devtools = await page.context().newCDPSession(page)
  // The browser's clock: under a faked time it differs from the one here, and keys older than the page all get the time 0.
  const start = await page.evaluate(() => Date.now()) / 1000
  await Promise.all([...code, 'Enter'].flatMap((key, at) => {
    const timestamp = start + at * gap / 1000
    const text = key === 'Enter' ? '\r' : key
    return [
      devtools.send('Input.dispatchKeyEvent', { type: 'keyDown', key, text, windowsVirtualKeyCode: text.charCodeAt(0), timestamp }),
      devtools.send('Input.dispatchKeyEvent', { type: 'keyUp', key, windowsVirtualKeyCode: text.charCodeAt(0), timestamp }),
    ]
  }))
}
