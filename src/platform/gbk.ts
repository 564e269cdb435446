const [FIRST, LAST] = [0x8140, 0xFEFE]
let codes: Map<string, number> | undefined

/** The browser only reads this encoding; how it reads every pair of bytes tells how to write it. */
function readTable() {
  const pairs = new Uint8Array((LAST - FIRST + 1) * 3)
  for (let code = FIRST, at = 0; code <= LAST; code++) {
    pairs[at++] = code >> 8
    // Below this there is no second byte of a pair.
    pairs[at++] = Math.max(code & 0xFF, 0x40)
    pairs[at++] = 0x0A
  }
  const table = new Map<string, number>()
  new TextDecoder('gbk').decode(pairs).split('\n').forEach((sign, at) => {
    if (sign.length === 1 && ((FIRST + at) & 0xFF) >= 0x40) table.set(sign, FIRST + at)
  })
  return table
}

const codeOf = (sign: string) => (codes ??= readTable()).get(sign)

/** A receipt printer takes these for commands: one opens the cash drawer. Line ends stay. */
const commands = /[\0-\x09\x0B-\x1F\x7F]/g
const foreign = /[^\n -~]/gu

/** What a receipt printer can write of a text: "mm²" becomes "mm2", and what has no likeness a question mark. */
export function printable(text: string): string {
  return text.replace(commands, '').replace(foreign, (sign) => {
    if (codeOf(sign)) return sign
    const plain = sign.normalize('NFKC').replace('\u2044', '/')
    return [...plain].every(part => part < '\x80' || codeOf(part)) ? plain : '?'
  })
}

export function encodeGbk(text: string): number[] {
  return [...printable(text)].flatMap((sign) => {
    const code = codeOf(sign)
    return code ? [code >> 8, code & 0xFF] : [sign.charCodeAt(0)]
  })
}
