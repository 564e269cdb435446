import { drawSeen } from './seenPicture'

/** Gives the EAN-13 code in the visible part of a video, or nothing. */
type BarcodeReader = (video: HTMLVideoElement) => Promise<string | undefined>

interface Detector { detect(picture: HTMLCanvasElement): Promise<{ rawValue: string }[]> }
interface DetectorClass {
  new (options: { formats: string[] }): Detector
  getSupportedFormats(): Promise<string[]>
}

/**
 * The browser's own reader. Some browsers offer one that always fails, because the phone's system lacks a part:
 * reading a blank picture shows that.
 */
async function browserReader(): Promise<BarcodeReader | undefined> {
  const { BarcodeDetector } = window as { BarcodeDetector?: DetectorClass }
  try {
    if (!(await BarcodeDetector?.getSupportedFormats())?.includes('ean_13')) return
    const detector = new BarcodeDetector!({ formats: ['ean_13'] })
    const blank = document.createElement('canvas')
    blank.getContext('2d')
    await detector.detect(blank)
    return async video => (await detector.detect(drawSeen(video).canvas))[0]?.rawValue
  }
  catch {
    return undefined
  }
}

/**
 * By how many degrees the pictures are turned, one after the other, until a code is found: operators hold codes
 * askew, and bottles carry them upright. Every other picture stays straight, as most codes are.
 */
const ANGLES = [0, 90, 0, 22, 0, -22]

/** The app's own reader. It runs in a worker, so that the page can be scrolled meanwhile. */
async function ownReader(): Promise<BarcodeReader> {
  const worker = new Worker(new URL('./barcodeWorker.ts', import.meta.url), { type: 'module' })
  const waiting: { resolve(code?: string): void, reject(reason: unknown): void }[] = []
  const answer = () => new Promise<string | undefined>((resolve, reject) => waiting.push({ resolve, reject }))
  worker.onmessage = ({ data }: MessageEvent<string | undefined>) => waiting.shift()?.resolve(data)
  worker.onerror = (reason) => {
    worker.terminate()
    loading = undefined
    waiting.splice(0).forEach(({ reject }) => reject(reason))
  }
  // The worker's first message says that it is ready.
  await answer()

  let turn = 0
  return async (video) => {
    const context = drawSeen(video, { degrees: ANGLES[turn % ANGLES.length], squeeze: 4 })
    const picture = context.getImageData(0, 0, context.canvas.width, context.canvas.height)
    worker.postMessage(picture, [picture.data.buffer])
    const code = await answer()
    if (!code) turn++
    return code
  }
}

let loading: Promise<BarcodeReader> | undefined

/** Loads the reader with the first scan. After a failure the next call tries again. */
export function loadBarcodeReader(): Promise<BarcodeReader> {
  return loading ??= browserReader().then(reader => reader ?? ownReader())
}
