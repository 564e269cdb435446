import { rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { barcodeFilm } from '../e2e/support/camera'
import { findWholeChromium } from '../scripts/chromium.mjs'
import { type Figure, median, withBrowser } from './browser'
import { measureEach, readyPages } from './rounds'

/** A hammer of the demo company. */
const CODE = '6973000000308'
const ROUNDS = 5
/** Pictures: long enough for a code to count as gone. */
const GAP = 40

/** From the first picture with a sharp code until the list counts the goods, the service's answer included. */
export async function measureScan(app: string): Promise<Figure> {
  const film = join(tmpdir(), `tallyfen-bench-${process.pid}.y4m`)
  writeFileSync(film, barcodeFilm(CODE, GAP))
  const args = ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${film}`]
  try {
    const times = await withBrowser(async (open) => {
      const pages = await readyPages(open, 1, async (page) => {
        await page.goto(app)
        for (const name of ['体验一下', '销售', '扫码']) await page.getByRole('button', { name, exact: true }).click()
        await page.locator('.x-numbox__value').waitFor()
      })
      const [measured] = await measureEach(pages, page => page.evaluate(rounds => new Promise<number[]>((resolve) => {
        const video = document.querySelector('video')!
        const sample = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!
        const measured: number[] = []
        let seen = 0
        const look = () => {
          // A thin strip through the middle tells whether there are bars.
          sample.drawImage(video, video.videoWidth / 2 - 50, video.videoHeight / 2, 100, 1, 0, 0, 100, 1)
          const bars = sample.getImageData(0, 0, 100, 1).data.some((value, at) => at % 4 === 0 && value < 100)
          if (!bars) seen = 0
          else if (!seen) seen = performance.now()
          video.requestVideoFrameCallback(look)
        }
        look()
        new MutationObserver(() => {
          if (seen > 0) measured.push(performance.now() - seen)
          seen = -1
          // The first one may have been in view already.
          if (measured.length > rounds) resolve(measured.slice(1))
        }).observe(document.querySelector('.x-numbox__value')!, { subtree: true, characterData: true, childList: true })
      }), ROUNDS))
      return measured!
    }, { executablePath: findWholeChromium(), args })
    return { name: 'sharp code in view to the goods in the list', value: median(times), limit: 250, unit: 'ms' }
  }
  finally {
    rmSync(film, { force: true })
  }
}
