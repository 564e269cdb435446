const [FIRST, LAST] = [0x8140, 0xFEFE]
let codes: Map<string, number> | undefined

/** Browsers read this encoding but don't write it. Reading every pair of bytes gives the table for writing. */
function readTable() {
  const pairs = new Uint8Array((LAST - FIRST + 1) * 3)
  for (let code = FIRST, at = 0; code <= LAST; code++) {
    pairs[at++] = code >> 8
    // The second byte of a pair is never smaller.
    pairs[at++] = Math.max(code & 0xFF, 0x40)
    pairs[at++] = 0x0A
  }
  const table = new Map<string, number>()
  new TextDecoder('gbk').decode(pairs).split('\n').forEach((char, at) => {
    if (char.length === 1 && ((FIRST + at) & 0xFF) >= 0x40) table.set(char, FIRST + at)
  })
  return table
}

const codeOf = (char: string) => (codes ??= readTable()).get(char)

/** Characters that a receipt printer takes for commands: one opens the cash drawer. Line ends are not among them. */
const commands = /[\0-\x09\x0B-\x1F\x7F]/g
const foreign = /[^\n -~]/gu

/** The text as a receipt printer can write it: "mm²" becomes "mm2", and a character without a similar one becomes "?". */
export function printable(text: string): string {
  return text.replace(commands, '').replace(foreign, (char) => {
    if (codeOf(char)) return char
    const plain = char.normalize('NFKC').replace('\u2044', '/')
    return [...plain].every(part => part < '\x80' || codeOf(part)) ? plain : '?'
  })
}

export function encodeGbk(text: string): number[] {
  return [...printable(text)].flatMap((char) => {
    const code = codeOf(char)
    return code ? [code >> 8, code & 0xFF] : [char.charCodeAt(0)]
  })
}
