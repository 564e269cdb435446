/** A selector searches the whole document, covered pages too. A function can search a part of it. */
type ElementQuery = string | (() => Element | null | undefined)

function find(query: ElementQuery): Element | null | undefined {
  return typeof query === 'string' ? document.querySelector(query) : query()
}

/** Calls back once: with the element's rectangle as soon as it is laid out, or with nothing after the last try. */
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

/**
 * The scroll position at which the target stands directly below what covers the top of the scroller. `offset` is that
 * element, or the position of its lower edge.
 */
export async function scrollIntoView(target: ElementQuery, scroller: ElementQuery, offset: number | ElementQuery): Promise<number> {
  const [row, top] = await Promise.all([
    rectangleOf(target),
    typeof offset === 'number' ? offset : rectangleOf(offset).then(rect => rect.bottom),
  ])
  const container = find(scroller)
  if (!container) throw new Error('no such element')
  // The fraction makes each result differ from the last: some controls only scroll when their position changes.
  return container.scrollTop + row.top - top + Math.random()
}

/** Runs at most once per `wait`. Of the calls during a wait, only the last one runs, when the wait is over. */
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

/** Makes `count` promises. `resolves` and `rejects` settle them one by one; `promise` gives all results. */
export function createPromiseArray<T = unknown>(count: number) {
  const resolves: ((value: T) => void)[] = []
  const rejects: ((reason: unknown) => void)[] = []
  const promise = Promise.all(Array.from({ length: count }, () => new Promise<T>((resolve, reject) => {
    resolves.push(resolve)
    rejects.push(reject)
  })))
  return { promise, resolves, rejects }
}

/** Defers `run`: `resolve` runs it once, after the present step of work, and `reject` drops it. */
export function createDeferred<T = void>(run: (value: T) => void) {
  let settle!: { resolve: (value: T) => void, reject: () => void }
  void new Promise<T>((resolve, reject) => {
    settle = { resolve, reject: () => reject(new Error('dropped')) }
  }).then(run, () => {})
  return settle
}

/** A record whose fields, given in one text, all hold the same value. */
export const filled = <V>(fields: string, value: V): Record<string, V> =>
  Object.fromEntries(fields.split(' ').map(field => [field, value]))
