import { type Component, shallowReactive } from 'vue'

export type PageQuery = Record<string, string>

/** The page events. A page has a method for each one that it needs. */
export interface PageEvents {
  onLoad?(query: PageQuery): void
  onUnload?(): void
  onReady?(): void
  onShow?(): void
  onHide?(): void
  /** The client came back to sight with this page, on another day than the page was last seen. */
  onNewDay?(): void
  onResize?(): void
  /** The back key was pressed. True keeps the page open. */
  onBackPress?(): boolean
  onPullDownRefresh?(): void
  onReachBottom?(): void
  onTabItemTap?(): void
}

/** One opened page. */
export interface PageEntry {
  readonly id: number
  /** Path without a leading slash, as the manifest writes it. */
  readonly route: string
  readonly query: PageQuery
  readonly component: Component
  readonly tab: boolean
  /** The page's events, known once its component is set up. */
  events?: PageEvents
  shown: boolean
  /** The day on which the page was last seen. */
  day?: string
}

export const pageStack = shallowReactive({
  /** Bottom first; the last one is on display. */
  pages: [] as PageEntry[],
  /** Opened tab pages, shown or not. They stay open until the operator signs out. */
  tabs: [] as PageEntry[],
  /** The files of a page are being fetched. The page on display can be used meanwhile. */
  fetching: false,
})

export function topPage(): PageEntry | undefined {
  return pageStack.pages.at(-1)
}
