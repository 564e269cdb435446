import { tools } from '@/device/tools'
import type { BasePage } from './BasePage'

/**
 * Hands every scanned code to the page until the returned function is called. A number that is still being
 * typed is taken first, as it belongs to what was there before the scan.
 */
export function readScans<T extends BasePage>(page: T, take: (this: T, code: string) => void): () => void {
  return tools.initScan((code) => {
    page.takeTypedNumber()
    take.call(page, code)
  })
}
