const left = '0001101 0011001 0010011 0111101 0100011 0110001 0101111 0111011 0110111 0001011'.split(' ')
/** The first digit is not drawn: it decides which digits of the left half are drawn in the other way, marked by 1. */
const parity = '000000 001011 001101 001110 010011 011001 011100 010101 010110 011010'.split(' ')

const inverted = (bars: string) => [...bars].map(bar => 1 - Number(bar)).join('')

/** The bars of an EAN-13 code: 1 is dark. */
function bars(code: string): string {
  const [first, ...digits] = [...code].map(Number) as [number, ...number[]]
  const drawn = digits.map((digit, at) => {
    if (at > 5) return inverted(left[digit]!)
    return parity[first]![at] === '0' ? left[digit]! : [...inverted(left[digit]!)].reverse().join('')
  })
  return `101${drawn.slice(0, 6).join('')}01010${drawn.slice(6).join('')}101`
}

const [WIDTH, HEIGHT] = [640, 360]
const BAR = 4
const PAPER = 210

/**
 * A film of a white card with the barcode, which the browser plays over and over in place of a camera. With a
 * `gap`, so many pictures show a blank card first, then as many show the barcode. A second has thirty pictures.
 */
export function barcodeFilm(code: string, gap = 0): Buffer {
  const blank = Buffer.alloc(WIDTH, PAPER)
  const line = Buffer.from(blank)
  const start = (WIDTH - 95 * BAR) / 2
  for (const [at, bar] of [...bars(code)].entries()) {
    if (bar === '1') line.fill(40, start + at * BAR, start + (at + 1) * BAR)
  }
  const colour = Buffer.alloc(WIDTH * HEIGHT / 2, 128)
  const picture = (middle: Buffer) => Buffer.concat([
    Buffer.from('FRAME\n'),
    ...Array.from({ length: HEIGHT }, (_, y) => Math.abs(y - HEIGHT / 2) < 50 ? middle : blank),
    colour,
  ])
  return Buffer.concat([
    Buffer.from(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F30:1 Ip A1:1 C420jpeg\n`),
    ...Array<Buffer>(gap).fill(picture(blank)),
    ...Array<Buffer>(gap || 1).fill(picture(line)),
  ])
}
