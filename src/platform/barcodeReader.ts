import { drawSeen } from './seenPicture'

/** Gives the EAN-13 code that stands in the visible part of a video, or nothing. */
type BarcodeReader = (video: HTMLVideoElement) => Promise<string | undefined>

interface Detector { detect(picture: HTMLCanvasElement): Promise<{ rawValue: string }[]> }
interface DetectorClass {
  new (options: { formats: string[] }): Detector
  getSupportedFormats(): Promise<string[]>
}

/** The browser's own way. Some promise it and can't do it: they lack a part of the phone's system. */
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

/** Codes are held askew, and stand upright on bottles: between straight looks the picture is turned until one is found. */
const ANGLES = [0, 90, 0, 22, 0, -22]

/** Our own, beside the page's thread, so that the list scrolls on. */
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
  // It tells when it is ready.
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

/** Fetched with the first scan. After a failure the next call tries again. */
export function loadBarcodeReader(): Promise<BarcodeReader> {
  return loading ??= browserReader().then(reader => reader ?? ownReader())
}
