type Mergeable = Record<PropertyKey, unknown>

function isPlain(value: unknown): value is Mergeable {
  if (typeof value !== 'object' || value === null) return false
  const prototype: unknown = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}

function merge(target: Mergeable, source: Mergeable) {
  for (const [key, value] of Object.entries(source)) {
    if (key === '__proto__') continue
    if (isPlain(value)) {
      if (!isPlain(target[key]) || !Object.hasOwn(target, key)) target[key] = {}
      merge(target[key] as Mergeable, value)
    }
    else if (Array.isArray(value)) {
      if (!Array.isArray(target[key])) target[key] = []
      merge(target[key] as unknown as Mergeable, value as unknown as Mergeable)
    }
    else {
      target[key] = value
    }
  }
}

/**
 * Merges chart options into the first record: records key by key, lists place by place. Nothing of
 * a source is shared but functions, dates and other objects with a class.
 */
export function mixinDeep<T extends object>(target: T, ...sources: unknown[]): T {
  for (const source of sources) {
    if (isPlain(source)) merge(target as Mergeable, source)
  }
  return target
}
