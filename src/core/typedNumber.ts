import { MASK } from './formatter'

/** What an operator typed as a figure; an empty field counts as 0. What spells no number, like "1,200" or "12..5", gives none. */
export function typedNumber(typed: unknown): number | undefined {
  const text = String(typed ?? '').trim()
  return /^([-+]?(\d+\.?\d*|\.\d+))?$/.test(text) ? Number(text) : undefined
}

/** Why a typed figure can't be sent, if it can't: the service would store 0 for it, or nothing. */
export function wrongNumber(label: string, typed: unknown): string | undefined {
  return typed === MASK || typedNumber(typed) !== undefined ? undefined : `${label}“${String(typed)}”不是有效的数字`
}
