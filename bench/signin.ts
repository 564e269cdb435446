import { type Figure, median, type Open, waited } from './browser'
import { measureEach, readyPages } from './rounds'

const ROUNDS = 7
/** The login page leaves its last message on screen for so long before the home tab opens. */
const PRESCRIBED_WAIT = 1000

/** From the tap on "体验一下" to the home tab with its figures, without waiting for the service. */
export async function measureSignIn(open: Open, app: string): Promise<Figure[]> {
  const pages = await readyPages(open, ROUNDS, async (page) => {
    await page.goto(app)
    await page.waitForTimeout(1500)
  })
  const shares = await measureEach(pages, async (page) => {
    const { total, begun } = await page.evaluate(() => new Promise<{ total: number, begun: number }>((resolve) => {
      const begun = performance.now()
      const look = () => {
        const figure = document.querySelector('.home__figures dd')?.textContent
        if (!figure || figure === '0') return requestAnimationFrame(look)
        requestAnimationFrame(() => resolve({ total: performance.now() - begun, begun }))
      }
      document.querySelector<HTMLElement>('.login__demo')!.click()
      requestAnimationFrame(look)
    }))
    return total - PRESCRIBED_WAIT - await waited(page, begun)
  })
  return [{ name: 'sign-in to the home tab with its figures, the client\'s own share', value: median(shares), limit: 450, unit: 'ms' }]
}
