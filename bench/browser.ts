import { chromium, type LaunchOptions, type Page } from '@playwright/test'
import { findChromium } from '../scripts/chromium.mjs'

export interface Figure {
  name: string
  value: number
  /** For the machine on which the limits were set; a slower one gets more. */
  limit: number
  unit: 'ms' | 'kB' | 'times'
}

export type Open = () => Promise<Page>

/** Gives a browser of its own, which opens each page as if on another phone. */
export async function withBrowser<T>(use: (open: Open) => Promise<T>, options: LaunchOptions = {}): Promise<T> {
  const browser = await chromium.launch({ executablePath: findChromium(), ...options })
  try {
    return await use(async () => {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'zh-CN' })
      // The TypeScript runner marks functions with a helper that the page does not have.
      await context.addInitScript('globalThis.__name ??= run => run')
      return context.newPage()
    })
  }
  finally {
    await browser.close()
  }
}

/** Seconds that the page's own thread works meanwhile: other programs and the screen's clock don't count. */
export async function workOf(page: Page, run: () => Promise<void>): Promise<number> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const work = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const before = await work()
  await run()
  const cost = await work() - before
  await devtools.detach()
  return cost
}

export function median(values: number[]): number {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!
}

/**
 * Taps the button of that text and waits until the named element has been drawn. Gives the
 * milliseconds between the tap's own event and that frame.
 */
export function tapToFrame(page: Page, text: string, drawn: string): Promise<number> {
  return page.evaluate(([name, shown]) => new Promise<number>((resolve) => {
    const isVisible = (element: Element | null) => element && getComputedStyle(element).visibility === 'visible'
    const target = [...document.querySelectorAll('button')].find(button => button.textContent.trim() === name && isVisible(button))!
    const begun = performance.now()
    const look = () => {
      // The frame that holds the element is out when the next one begins.
      if (isVisible(document.querySelector(shown!))) return requestAnimationFrame(() => resolve(performance.now() - begun))
      requestAnimationFrame(look)
    }
    target.click()
    requestAnimationFrame(look)
  }), [text, drawn])
}

interface Span { from: number, to: number }

/** For how long at least one of the calls was out. */
function covered(spans: Span[]): number {
  let end = 0
  let sum = 0
  for (const { from, to } of [...spans].sort((a, b) => a.from - b.from)) {
    sum += Math.max(0, to - Math.max(from, end))
    end = Math.max(end, to)
  }
  return sum
}

/** The service's share in what has happened since that moment of the page's clock. */
export async function waited(page: Page, since: number): Promise<number> {
  return covered(await page.evaluate(begun => (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
    .filter(({ name, startTime }) => name.includes('/api.qx') && startTime >= begun)
    .map(({ startTime, responseEnd }) => ({ from: startTime, to: responseEnd })), since))
}
