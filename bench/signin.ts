import type { BrowserContext } from '@playwright/test'
import { type Figure, median, slowPage } from './browser'

const ROUNDS = 7
/** The login page leaves its last message on screen for so long before the home tab opens. */
const PRESCRIBED_WAIT = 1000

interface Span { from: number, to: number }

/** How long at least one of the calls was out. */
function covered(spans: Span[]): number {
  let end = 0
  let sum = 0
  for (const { from, to } of [...spans].sort((a, b) => a.from - b.from)) {
    sum += Math.max(0, to - Math.max(from, end))
    end = Math.max(end, to)
  }
  return sum
}

/** From the tap on "体验一下" to the home tab with its figures, without waiting for the service. */
export async function measureSignIn(open: () => Promise<BrowserContext>, app: string): Promise<Figure[]> {
  const shares: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const context = await open()
    const page = await slowPage(context)
    await page.goto(app)
    await page.waitForTimeout(1500)
    const { total, calls } = await page.evaluate(() => new Promise<{ total: number, calls: Span[] }>((resolve) => {
      const begun = performance.now()
      const look = () => {
        const figure = document.querySelector('.home__figures dd')?.textContent
        if (!figure || figure === '0') return requestAnimationFrame(look)
        requestAnimationFrame(() => resolve({
          total: performance.now() - begun,
          calls: (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
            .filter(({ name, startTime }) => name.includes('/api.qx') && startTime >= begun)
            .map(({ startTime, responseEnd }) => ({ from: startTime, to: responseEnd })),
        }))
      }
      document.querySelector<HTMLElement>('.login__demo')!.click()
      requestAnimationFrame(look)
    }))
    shares.push(total - PRESCRIBED_WAIT - covered(calls))
    await context.close()
  }
  return [{ name: 'sign-in to the home tab with its figures, the client\'s own share', value: median(shares), limit: 400, unit: 'ms' }]
}
