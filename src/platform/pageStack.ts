import { type Component, shallowReactive } from 'vue'

export type PageQuery = Record<string, string>

/** The ten page events. A page has a method for each that it cares about. */
export interface PageEvents {
  onLoad?(query: PageQuery): void
  onUnload?(): void
  onReady?(): void
  onShow?(): void
  onHide?(): void
  onResize?(): void
  /** The back key. True keeps the page. */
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
}

export const pageStack = shallowReactive({
  /** Bottom first; the last one is on display. */
  pages: [] as PageEntry[],
  /** Tab pages live as long as the sign-in, shown or not. */
  tabs: [] as PageEntry[],
  /** A page is on its way from the server; the one on display can be used meanwhile. */
  fetching: false,
})

export function topPage(): PageEntry | undefined {
  return pageStack.pages.at(-1)
}
