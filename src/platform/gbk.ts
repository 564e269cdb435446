let bytesOf: Map<string, [number, number]> | undefined

/** The browser only reads this encoding; how it reads every pair of bytes tells how to write it. */
function readTable() {
  const pairs: [number, number][] = []
  for (let first = 0x81; first <= 0xFE; first++) {
    for (let second = 0x40; second <= 0xFE; second++) pairs.push([first, second])
  }
  const signs = new TextDecoder('gbk').decode(new Uint8Array(pairs.flatMap(pair => [...pair, 0x0A]))).split('\n')
  return new Map(pairs.map((pair, at) => [signs[at]!, pair] as const).filter(([sign]) => sign.length === 1 && sign !== '\uFFFD'))
}

/** Text as receipt printers take it: what they can't write becomes a question mark. */
export function encodeGbk(text: string): number[] {
  bytesOf ??= readTable()
  return [...text].flatMap(sign => sign < '\x80' ? [sign.charCodeAt(0)] : bytesOf!.get(sign) ?? [0x3F])
}
