/*
 * Draws a code of digits as a small grey picture and packs it as a PNG by hand. drawCode paints
 * into one buffer with a byte per dot, row after row, png cuts that into rows, and chunk wraps
 * each part in the frame that the format asks for.
 */
import { crc32, deflateSync } from 'node:zlib'

/** The digits 0 to 9, each as five columns of seven dots. */
const shapes = [
  [62, 81, 73, 69, 62], [0, 66, 127, 64, 0], [66, 97, 81, 73, 70], [33, 65, 69, 75, 49], [24, 20, 18, 127, 16],
  [39, 69, 69, 69, 57], [60, 74, 73, 73, 48], [1, 113, 9, 5, 3], [54, 73, 73, 73, 54], [6, 73, 73, 41, 30],
]
const SCALE = 4
const WIDTH = 120
const HEIGHT = 40

/** A picture of the code, for a person to read and type, as PNG in base64. */
export function drawCode(code: string) {
  const dots = Buffer.alloc(WIDTH * HEIGHT, 255)
  for (let speck = 0; speck < 160; speck++) dots[Math.floor(Math.random() * dots.length)] = 170
  ;[...code].forEach((digit, at) => {
    // A digit is 5 × 4 = 20 dots wide, so 28 leaves a gap of 8. A fourth digit ends at 8 + 84 + 20
    // = 112 of 120; a fifth would run into the next row.
    const left = 8 + at * 28
    const top = 3 + Math.floor(Math.random() * 7)
    shapes[Number(digit)]!.forEach((column, x) => {
      for (let y = 0; y < 7; y++) {
        // The lowest bit is the top dot: 62 is 0111110 in binary, so its first and last dots stay
        // blank.
        if (!(column >> y & 1)) continue
        for (let dot = 0; dot < SCALE * SCALE; dot++) {
          dots[(top + y * SCALE + Math.floor(dot / SCALE)) * WIDTH + left + x * SCALE + dot % SCALE] = 60
        }
      }
    })
  })
  return png(dots).toString('base64')
}

function png(dots: Buffer) {
  const header = Buffer.alloc(13)
  header.writeUInt32BE(WIDTH, 0)
  header.writeUInt32BE(HEIGHT, 4)
  header[8] = 8 // eight bits of grey for each dot
  const rows = Array.from({ length: HEIGHT }, (_, y) =>
    Buffer.concat([Buffer.from([0]), dots.subarray(y * WIDTH, (y + 1) * WIDTH)]))
  const signature = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10])
  return Buffer.concat([
    signature, chunk('IHDR', header), chunk('IDAT', deflateSync(Buffer.concat(rows))), chunk('IEND', Buffer.alloc(0)),
  ])
}

function chunk(type: string, content: Buffer) {
  const body = Buffer.concat([Buffer.from(type), content])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(content.length, 0)
  // The checksum covers the type and the content, but not the length.
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}
