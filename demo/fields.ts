/** A record as a client sent it. Any field may be missing or have another type than expected. */
export type Fields = Record<string, unknown>

export const fields = (value: unknown): Fields =>
  value && typeof value === 'object' && !Array.isArray(value) ? value as Fields : {}

export const records = (value: unknown) => (Array.isArray(value) ? value : []) as Fields[]

export const text = (value: unknown) => typeof value === 'string' || typeof value === 'number' ? String(value) : ''

export const number = (value: unknown, otherwise = 0) => Number.isFinite(Number(value)) ? Number(value) : otherwise
