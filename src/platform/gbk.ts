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

/** Text as receipt printers take it: what they can't write becomes a question mark. */
export function encodeGbk(text: string): number[] {
  codes ??= readTable()
  return [...text].flatMap((sign) => {
    const code = codes!.get(sign)
    if (code) return [code >> 8, code & 0xFF]
    return sign < '\x80' ? [sign.charCodeAt(0)] : [0x3F]
  })
}
