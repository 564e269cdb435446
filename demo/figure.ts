import { HIDDEN } from './method'
import { Refusal } from './refusal'

/**
 * The number that a client sent. An empty input counts as 0. A figure that was hidden from the operator comes back as
 * `HIDDEN`, and stays as it was before. Anything else that isn't a number is refused.
 */
export function figure(value: unknown, before = 0) {
  if (value === HIDDEN) return before
  const result = Number(value ?? 0)
  if (!Number.isFinite(result)) throw new Refusal(`“${String(value)}”不是有效的数字`)
  return result
}
