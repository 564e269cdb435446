/** For fields of records from outside that should hold a text. */
export function textOrEmpty(value: unknown): string {
  return typeof value === 'string' ? value : ''
}
