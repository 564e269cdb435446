import type { Page } from '@playwright/test'
import { type Figure, median, type Open, tapToFrame } from './browser'
import { measureEach, readyPages } from './rounds'

const ROUNDS = 9
const USABLE = 'button'

interface Start { ms: number, bytes: number }

/** From the navigation to the moment when the first button can be tapped, and what had to be fetched for it. */
async function start(page: Page, url: string): Promise<Start> {
  await page.addInitScript((usable) => {
    const look = () => {
      if (!document.querySelector(usable)) return requestAnimationFrame(look)
      const needed = (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name }) => /\.(js|css)$/.test(new URL(name).pathname))
      Object.assign(window, { started: { ms: performance.now(), bytes: needed.reduce((sum, file) => sum + file.encodedBodySize, 0) } })
    }
    requestAnimationFrame(look)
  }, USABLE)
  await page.goto(url)
  const started = await page.waitForFunction(() => (window as unknown as { started?: Start }).started)
  return await started.jsonValue() as Start
}

export async function measureStart(open: Open, app: string, empty: string): Promise<Figure[]> {
  const ours: Start[] = []
  const bare: Start[] = []
  // Turn about, so that a busy moment of the machine hits both.
  for (let round = 0; round <= ROUNDS; round++) {
    const pages = await readyPages(open, 2, async () => {})
    const addresses = [empty, app]
    const [theirs, mine] = await measureEach(pages, page => start(page, addresses.shift()!))
    await Promise.all(pages.map(page => page.close()))
    if (round === 0) continue // the first round warms the server
    bare.push(theirs!)
    ours.push(mine!)
  }
  const [mine, theirs] = [ours, bare].map(runs => median(runs.map(run => run.ms))) as [number, number]
  console.log(`login page usable after ${mine.toFixed(0)} ms, an empty Vue page after ${theirs.toFixed(0)} ms`)
  return [
    { name: 'script and style needed for the login page, compressed', value: ours[0]!.bytes / 1000, limit: 60, unit: 'kB' },
    { name: 'login page usable, against an empty Vue page', value: mine / theirs, limit: 1.75, unit: 'times' },
  ]
}

export async function measureOpening(open: Open, app: string): Promise<Figure[]> {
  const pages = await readyPages(open, ROUNDS, async (page) => {
    await page.goto(app)
    // An operator reads the page before tapping; the page fetches meanwhile what comes next.
    await page.waitForTimeout(1000)
  })
  const times = await measureEach(pages, page => tapToFrame(page, '去注册', '.account'))
  return [{ name: 'tap to the first frame of an opened page', value: median(times), limit: 120, unit: 'ms' }]
}
