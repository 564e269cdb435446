/** A field of an outside record where a text belongs. */
export function textOf(value: unknown): string {
  return typeof value === 'string' ? value : ''
}
