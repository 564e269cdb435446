import { type Component, type InjectionKey, markRaw } from 'vue'
import { cancelDialog, clearDialogs, endQuestions } from './feedback'
import { setHistoryDepth, startHistory } from './history'
import { type PageEntry, type PageEvents, type PageQuery, pageStack, topPage } from './pageStack'

export { type PageEntry, type PageEvents, type PageQuery, pageStack, topPage }

/** The key under which a page's component finds its entry on the page stack. */
export const pageEntryKey: InjectionKey<PageEntry> = Symbol('page entry')

interface PageSource {
  /** Gives the component of a path, or nothing when the app has no such page. */
  load(route: string): Promise<Component> | undefined
  tabs: readonly string[]
  /** A page could not be fetched: no network, or a newer version has replaced the files. */
  onLoadError(): void
}

/** Set by `startPages`. */
let source: PageSource = { load: () => undefined, tabs: [], onLoadError() {} }
let count = 0
/** The number of the latest navigation. One that had to fetch its page is dropped if another has begun meanwhile. */
let ticket = 0
const components = new Map<string, Component>()

function parse(url: string): { route: string, query: PageQuery } {
  const [path = '', search = ''] = url.split('?', 2)
  // URLSearchParams would decode the values, which the page does itself.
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

/** Resolves when the browser has nothing to do; in browsers that can't tell, after a short pause. */
export const idle = () => new Promise<void>(resolve =>
  window.requestIdleCallback ? window.requestIdleCallback(() => resolve()) : setTimeout(resolve, 100))

/**
 * Fetches pages ahead of their first opening, one after the other while nothing else is going on:
 * a tap then opens at once, also where the shop's network has just dropped. The first failure ends it.
 * Each page keeps the phone busy for a moment: `pause` leaves so many milliseconds for taps in between.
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
    // A page that is still missing is fetched when it is opened. If that fails too, the operator is told.
  }
}

function hide(page: PageEntry | undefined) {
  if (!page) return
  endQuestions(page)
  if (!page.shown) return
  page.shown = false
  page.events?.onHide?.()
}

const today = () => new Date().toDateString()

function show(page: PageEntry | undefined) {
  if (!page?.events || page.shown || page !== topPage()) return
  page.shown = true
  page.day = today()
  page.events.onShow?.()
}

/** A phone may keep the client open for weeks: what a page shows as today's would be yesterday's in the morning. */
function onVisibility() {
  const page = topPage()
  if (document.hidden || !page?.shown || page.day === today()) return
  page.day = today()
  page.events?.onNewDay?.()
}

function unload(page: PageEntry) {
  hide(page)
  page.events?.onUnload?.()
}

/**
 * Opens the page at `url`. `change` puts the entry that `make` gives on the stack, after closing the pages
 * that have to go: their hide and unload events run before the new page loads.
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
 * Connects a page with its events, as soon as its component is set up. During development this happens again
 * after each change of the page's class; the former instance is unloaded then.
 */
export function attachPage(page: PageEntry, events: PageEvents) {
  unload(page)
  page.events = events
  events.onLoad?.(page.query)
  show(page)
}

/**
 * The back key does one thing at a time: it cancels an open question, else it stops fetching a page, else
 * the page on display may use it, else that page closes.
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
  document.addEventListener('visibilitychange', onVisibility)
  relaunch(entry)
}
