import { HIDDEN } from './method'
import { Refusal } from './refusal'

/** A figure that was sent. An emptied input counts as nothing, a hidden figure stays what it was; anything else must be a number. */
export function figure(value: unknown, hidden = 0) {
  if (value === HIDDEN) return hidden
  const result = Number(value ?? 0)
  if (!Number.isFinite(result)) throw new Refusal(`“${String(value)}”不是有效的数字`)
  return result
}
