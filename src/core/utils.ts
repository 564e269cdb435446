interface MomentRange {
  start: Date
  end: Date
}

function daysOf(key: string): [Date, Date] {
  const now = new Date()
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const today = new Date(year, month, day)
  // Weeks begin on Monday.
  const monday = day + 1 - (now.getDay() || 7)
  switch (key) {
    case '-1': return [new Date(year, month, day - 1), new Date(year, month, day - 1)]
    // One single day: whoever wants the last 30 days takes its start and today's end.
    case '-30': return [new Date(year, month, day - 30), new Date(year, month, day - 30)]
    case 'week': return [new Date(year, month, monday), today]
    case 'week-1': return [new Date(year, month, monday - 7), new Date(year, month, monday - 1)]
    case 'month': return [new Date(year, month, 1), today]
    case 'month-1': return [new Date(year, month - 1, 1), new Date(year, month, 0)]
    // A day that the month lacks rolls over into the next: 31 May gives 3 March.
    case '3month': return [new Date(year, month - 3, day), today]
    case 'quarter': return [new Date(year, month - month % 3, 1), today]
    case 'year': return [new Date(year, 0, 1), today]
    default: return [today, today]
  }
}

/** The date presets of pickers and dashboards, as whole days; an unknown key is today. */
export function getDateRange(key: string): MomentRange {
  const [start, last] = daysOf(key)
  const end = new Date(last)
  end.setHours(23, 59, 59, 999)
  return { start, end }
}

/** A selector looks through the whole document, covered pages too; a function looks where it likes. */
type ElementQuery = string | (() => Element | null | undefined)

function find(query: ElementQuery): Element | null | undefined {
  return typeof query === 'string' ? document.querySelector(query) : query()
}

/** Calls back once: with the element's rectangle as soon as it is laid out, or with none after the last try. */
export function getBoundingClientRect(query: ElementQuery, callback: (rect?: DOMRect) => void, retries = 5) {
  const element = find(query)
  if (element?.getClientRects().length) callback(element.getBoundingClientRect())
  else if (retries > 0) setTimeout(getBoundingClientRect, 50, query, callback, retries - 1)
  else callback()
}

function rectangleOf(query: ElementQuery): Promise<DOMRect> {
  return new Promise((resolve, reject) => {
    getBoundingClientRect(query, rect => rect ? resolve(rect) : reject(new Error('no such element')))
  })
}

/** The scroll position that brings the target under what covers the scroller's top. */
export async function scrollIntoView(target: ElementQuery, scroller: ElementQuery, offset: number | ElementQuery): Promise<number> {
  const [row, top] = await Promise.all([
    rectangleOf(target),
    typeof offset === 'number' ? offset : rectangleOf(offset).then(rect => rect.bottom),
  ])
  const container = find(scroller)
  if (!container) throw new Error('no such element')
  // The fraction makes each result a new one, also for whoever only acts on a change.
  return container.scrollTop + row.top - top + Math.random()
}

/** Runs at most once per wait: at once where it can, else when the wait is over, with what the last call gave. */
export function throttle<This, Args extends unknown[]>(run: (this: This, ...args: Args) => void, wait: number) {
  let next = -Infinity
  let timer: ReturnType<typeof setTimeout> | undefined
  return function (this: This, ...args: Args) {
    const go = () => {
      next = performance.now() + wait
      run.apply(this, args)
    }
    clearTimeout(timer)
    const rest = next - performance.now()
    if (rest > 0) timer = setTimeout(go, Math.ceil(rest))
    else go()
  }
}

/** As many open results as asked for, and one that has them all. */
export function createPromiseArray<T = unknown>(count: number) {
  const resolves: ((value: T) => void)[] = []
  const rejects: ((reason: unknown) => void)[] = []
  const promise = Promise.all(Array.from({ length: count }, () => new Promise<T>((resolve, reject) => {
    resolves.push(resolve)
    rejects.push(reject)
  })))
  return { promise, resolves, rejects }
}

/** Something to do later, once: `resolve` does it after the present step of work, `reject` drops it. */
export function createDeferred<T = void>(run: (value: T) => void) {
  let settle!: { resolve: (value: T) => void, reject: () => void }
  void new Promise<T>((resolve, reject) => {
    settle = { resolve, reject: () => reject(new Error('dropped')) }
  }).then(run, () => {})
  return settle
}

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

/** A record whose fields, given in one text, all hold the same value. */
export const filled = <V>(fields: string, value: V): Record<string, V> =>
  Object.fromEntries(fields.split(' ').map(field => [field, value]))
