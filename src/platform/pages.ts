import { type Component, type InjectionKey, markRaw } from 'vue'
import { cancelDialog, clearDialogs, endQuestions } from './feedback'
import { setHistoryDepth, startHistory } from './history'
import { type PageEntry, type PageEvents, type PageQuery, pageStack, topPage } from './pageStack'

export { type PageEntry, type PageEvents, type PageQuery, pageStack, topPage }

/** Given by the page stack to the component that it draws. */
export const pageEntryKey: InjectionKey<PageEntry> = Symbol('page entry')

interface PageSource {
  /** Gives the component of a path, or nothing when the app has no such page. */
  load(route: string): Promise<Component> | undefined
  tabs: readonly string[]
  /** A page could not be fetched: no network, or a newer version has replaced the files. */
  onLoadError(): void
}

/** Until the app has started there is no page to open. */
let source: PageSource = { load: () => undefined, tabs: [], onLoadError() {} }
let count = 0
/** The latest navigation. One that had to fetch its page first gives way to any later one. */
let ticket = 0
const components = new Map<string, Component>()

function parse(url: string): { route: string, query: PageQuery } {
  const [path = '', search = ''] = url.split('?', 2)
  // Read by hand: URLSearchParams would decode here, and a page decodes its own values.
  const pairs = search.split('&').filter(Boolean).map(pair => pair.split(/=(.*)/s, 2) as [string, string?])
  return {
    route: path.replace(/^(\.\.\/|\/)+/, '').replace(/^(?!pages\/)/, 'pages/'),
    query: Object.fromEntries(pairs.map(([key, value]) => [key, value ?? ''])),
  }
}

function fetchPage(route: string): Component | Promise<Component> | undefined {
  const known = components.get(route)
  if (known) return known
  return source.load(route)?.then((component) => {
    components.set(route, component)
    return component
  })
}

/** Browsers without idle callbacks get a pause instead. */
export const idle = () => new Promise<void>(resolve =>
  window.requestIdleCallback ? window.requestIdleCallback(() => resolve()) : setTimeout(resolve, 100))

/**
 * Fetches pages ahead of their first opening, one after the other while nothing else is going on:
 * a tap then opens at once, also where the shop's network has just dropped. The first failure ends it.
 * Each page keeps the phone busy for a moment: with pauses, in milliseconds, taps find their turn in between.
 */
export async function preloadPages(routes: readonly string[], pause = 0) {
  try {
    for (const route of routes) {
      if (components.has(route)) continue
      await idle()
      await fetchPage(route)
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }
  catch {
    // What is missing is fetched when it is opened, and told then if it still fails.
  }
}

function hide(page: PageEntry | undefined) {
  if (!page) return
  endQuestions(page)
  if (!page.shown) return
  page.shown = false
  page.events?.onHide?.()
}

function show(page: PageEntry | undefined) {
  if (!page?.events || page.shown || page !== topPage()) return
  page.shown = true
  page.events.onShow?.()
}

function unload(page: PageEntry) {
  hide(page)
  page.events?.onUnload?.()
}

/**
 * Puts `next` on display. `change` closes what has to go, so that its hide and unload run before
 * the next page loads.
 */
function navigate(url: string, change: (make: () => PageEntry) => void): void {
  const { route, query } = parse(url)
  const component = fetchPage(route)
  if (!component) {
    if (import.meta.env.DEV) console.warn(`There is no page at ${route}`)
    return
  }
  const mine = ++ticket
  const go = (ready: Component) => {
    if (mine !== ticket) return
    pageStack.fetching = false
    change(() => ({
      id: ++count,
      route,
      query,
      component: markRaw(ready),
      tab: source.tabs.includes(route),
      shown: false,
    }))
    setHistoryDepth(pageStack.pages.length)
    show(topPage())
  }
  if (!(component instanceof Promise)) return go(component)
  pageStack.fetching = true
  component.then(go, () => {
    if (mine !== ticket) return
    pageStack.fetching = false
    source.onLoadError()
  })
}

function stopFetching() {
  ticket++
  pageStack.fetching = false
}

/** Opens a page on top. */
export function pushPage(url: string) {
  navigate(url, (make) => {
    hide(topPage())
    pageStack.pages = [...pageStack.pages, make()]
  })
}

export function replacePage(url: string) {
  navigate(url, (make) => {
    const page = pageStack.pages.pop()
    if (page) unload(page)
    pageStack.pages = [...pageStack.pages, make()]
  })
}

/** Closes everything, tab pages included, and opens one page. */
export function relaunch(url: string) {
  navigate(url, (make) => {
    clearDialogs()
    const all = new Set([...pageStack.pages].reverse().concat(pageStack.tabs))
    pageStack.pages = []
    pageStack.tabs = []
    all.forEach(unload)
    const page = make()
    if (page.tab) pageStack.tabs.push(page)
    pageStack.pages = [page]
  })
}

export function switchTab(url: string) {
  navigate(url, (make) => {
    const next = make()
    const closing = pageStack.pages.filter(page => !page.tab).reverse()
    const previous = pageStack.pages.find(page => page.tab)
    const kept = pageStack.tabs.find(page => page.route === next.route)
    pageStack.pages = []
    closing.forEach(unload)
    if (previous !== kept) hide(previous)
    if (!kept) pageStack.tabs = [...pageStack.tabs, next]
    pageStack.pages = [kept ?? next]
  })
}

/** The page that `steps` steps back would show. */
export function pageBelow(steps: number): PageEntry | undefined {
  return pageStack.pages.at(-1 - steps)
}

export function goBack(steps = 1) {
  const closing = Math.min(steps, pageStack.pages.length - 1)
  if (closing < 1) return
  stopFetching()
  const closed = pageStack.pages.slice(-closing).reverse()
  pageStack.pages = pageStack.pages.slice(0, -closing)
  closed.forEach(unload)
  setHistoryDepth(pageStack.pages.length)
  show(topPage())
}

/**
 * The component of a page is set up: from now on it has its events. While the app is developed that
 * happens again with each change of the page's class, which closes the former one.
 */
export function attachPage(page: PageEntry, events: PageEvents) {
  unload(page)
  page.events = events
  events.onLoad?.(page.query)
  show(page)
}

/**
 * The back key: an open question first, then a page that is still on its way, then whatever the page
 * on display makes of it, then that page itself.
 */
function pressBack(): boolean {
  if (cancelDialog()) return true
  if (pageStack.fetching) {
    stopFetching()
    return true
  }
  if (topPage()?.events?.onBackPress?.()) return true
  if (pageStack.pages.length < 2) return false
  goBack()
  return true
}

export function startPages(from: PageSource, entry: string) {
  source = from
  startHistory(pressBack)
  window.addEventListener('resize', () => topPage()?.events?.onResize?.())
  relaunch(entry)
}
