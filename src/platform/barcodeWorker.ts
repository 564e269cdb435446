import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

/** How many points on each side a point is compared with: more than the widest bar has. */
const NEIGHBOURS = 32

/** Gives each point its brightness relative to its neighbours in the line, which removes shadows and glare. */
function evenOut({ width, height, data }: ImageData) {
  const points = new Uint32Array(data.buffer)
  const line = new Float64Array(width)
  for (let start = 0; start < width * height; start += width) {
    for (let x = 0; x < width; x++) line[x] = (points[start + x]! >> 8 & 255) + 1
    let sum = 0
    let count = 0
    for (let x = -NEIGHBOURS; x < width; x++) {
      const [coming, going] = [x + NEIGHBOURS, x - NEIGHBOURS - 1]
      if (coming < width) {
        sum += line[coming]!
        count++
      }
      if (going >= 0) {
        sum -= line[going]!
        count--
      }
      if (x < 0) continue
      const grey = Math.min(255, line[x]! * count * 128 / sum)
      points[start + x] = 0xff000000 | grey << 16 | grey << 8 | grey
    }
  }
}

async function read(picture: ImageData) {
  evenOut(picture)
  const [found] = await readBarcodes(picture, { formats: ['EAN13'], maxNumberOfSymbols: 1, tryRotate: false, tryInvert: false, tryDownscale: false })
  self.postMessage(found?.text)
}

// The page waits for an answer to each picture. A rejection reaches it only as an error of the worker.
self.onmessage = ({ data }: MessageEvent<ImageData>) => void read(data).catch(reportError)

prepareZXingModule({ overrides: { locateFile: () => wasm }, fireImmediately: true })
  .then(() => self.postMessage(undefined), reportError)
