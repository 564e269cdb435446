let bytesOf: Map<string, [number, number]> | undefined

/** The browser only reads this encoding; what it reads from every pair of bytes tells how to write it. */
function readTable() {
  const decoder = new TextDecoder('gbk')
  const table = new Map<string, [number, number]>()
  for (let first = 0x81; first <= 0xFE; first++) {
    for (let second = 0x40; second <= 0xFE; second++) {
      const sign = decoder.decode(new Uint8Array([first, second]))
      if (sign.length === 1 && sign !== '\uFFFD') table.set(sign, [first, second])
    }
  }
  return table
}

/** Text as receipt printers take it: what they can't write becomes a question mark. */
export function encodeGbk(text: string): number[] {
  bytesOf ??= readTable()
  return [...text].flatMap(sign => sign < '\x80' ? [sign.charCodeAt(0)] : bytesOf!.get(sign) ?? [0x3F])
}
