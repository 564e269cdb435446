import type { Locator, Page } from '@playwright/test'

interface Point { x: number, y: number }

const STEPS = 8

/** A finger on the screen. `cancel` ends its touch as the system does when it needs the touch for itself. */
export async function finger(page: Page) {
  const devtools = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', ...touchPoints: (Point & { radiusX?: number, radiusY?: number })[]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
  return {
    down: ({ x, y }: Point) => send('touchStart', { x, y, radiusX: 20, radiusY: 20 }),
    async move(from: Point, to: Point) {
      for (let step = 1; step <= STEPS; step++) {
        await send('touchMove', { x: from.x + (to.x - from.x) * step / STEPS, y: from.y + (to.y - from.y) * step / STEPS })
      }
    },
    up: () => send('touchEnd'),
    cancel: () => send('touchCancel'),
  }
}

/** Sends all taps at once, before the page has answered the first one. */
export async function tapAtOnce(page: Page, ...points: Point[]) {
  const devtools = await page.context().newCDPSession(page)
  await Promise.all(points.flatMap(point => [
    devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] }),
    devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
  ]))
}

/** Sends the whole touch at once: step by step it would take too long to leave a wheel turning. */
export async function flick(page: Page, from: Point, to: Point) {
  const devtools = await page.context().newCDPSession(page)
  await Promise.all([
    devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [from] }),
    devtools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [to] }),
    devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
  ])
}

export const doubleTap = (page: Page, point: Point) => tapAtOnce(page, point, point)

/** Waits until the point takes taps: where something has just appeared, taps are blocked for a moment. */
const settled = (page: Page, { x, y }: Point) =>
  page.waitForFunction(([x, y]) => document.elementFromPoint(x, y)?.closest('#app'), [x, y] as const)

/** Waits until taps are blocked nowhere. */
export const tapsUnblocked = (page: Page) => page.locator('.resting').waitFor({ state: 'detached' })

export async function tapAt(page: Page, point: Point) {
  await settled(page, point)
  await page.touchscreen.tap(point.x, point.y)
}

export async function swipe(page: Page, from: Point, to: Point) {
  await settled(page, from)
  const touch = await finger(page)
  await touch.down(from)
  await touch.move(from, to)
  // If the finger lifted before its last moves are drawn, the swipe would end halfway.
  await page.evaluate(() => new Promise(drawn => requestAnimationFrame(() => requestAnimationFrame(drawn))))
  // A finger that rests before it lifts gives no momentum. On a busy machine, that sometimes carried a pager two areas on.
  await page.waitForTimeout(100)
  await touch.up()
}

export async function centreOf(target: Locator): Promise<Point> {
  const { x, y, width, height } = (await target.boundingBox())!
  return { x: x + width / 2, y: y + height / 2 }
}
