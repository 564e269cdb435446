import { MASK } from './formatter'

/** The number that an operator has typed. An empty field counts as 0; a text like "1,200" or "12..5" gives nothing. */
export function typedNumber(typed: unknown): number | undefined {
  const text = String(typed ?? '').trim()
  return /^([-+]?(\d+\.?\d*|\.\d+))?$/.test(text) ? Number(text) : undefined
}

/** The message for a typed text that is no number, if it is none: the service would store 0 for it, or nothing. */
export function wrongNumber(label: string, typed: unknown): string | undefined {
  return typed === MASK || typedNumber(typed) !== undefined ? undefined : `${label}“${String(typed)}”不是有效的数字`
}
