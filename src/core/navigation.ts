import { watch } from 'vue'
import { goBack, type PageEntry, pageBelow, pageStack, pushPage, relaunch, replacePage, switchTab, topPage } from '@/platform/pages'
import { PageParamStore } from './PageParamStore'
import { RouteTable } from './routes'

interface OpenRequest {
  /** View name; goes before `url`. */
  name?: string
  url?: string
  /** Handed to the opened page as it is, an empty record included. */
  data?: object
}

interface BackRequest {
  delta?: number
  /** Closes the pages down to and including the nearest one of this view name. */
  name?: string
  /** Its presence counts, not its value: a result may be empty. */
  data?: unknown
}

/** A page that takes results has this operation besides its page events. */
interface ResultReceiver {
  onPageResult?(data: unknown, viewname: string): void
}

/** The last part of a path is the view name of its page. */
export function viewNameOf(route: string): string {
  return route.split('?', 1)[0]!.split('/').at(-1)!
}

function targetOf({ name, url, data }: OpenRequest): string | undefined {
  const path = name ? RouteTable.get(name) : url
  if (!path || !data) return path
  return `${path}?__param_id__=${PageParamStore.setPageParam(data)}`
}

function opener(open: (url: string) => void) {
  return (request: OpenRequest) => {
    const url = targetOf(request)
    if (url) open(url)
    else if (import.meta.env.DEV) console.warn(`No view is called "${request.name}": see core/routes.ts`)
  }
}

export const openPage = opener(pushPage)
export const openInPlace = opener(replacePage)
export const relaunchPage = opener(relaunch)
export const openTab = opener(switchTab)

function stepsTo(name: string): number | undefined {
  const above = [...pageStack.pages].reverse().findIndex(page => viewNameOf(page.route) === name)
  return above < 0 ? undefined : above + 1
}

/** The page that is being handed a result, and what it wants to open or close because of it. */
let receiving: PageEntry | undefined
let postponed: (() => void)[] = []

/** Hands the result over while the closing page is still on top, so that the receiver has it before it shows. */
export function goBackWith(request: BackRequest = {}) {
  const steps = (request.name && stepsTo(request.name)) || request.delta || 1
  try {
    if ('data' in request) {
      receiving = pageBelow(steps)
      ;(receiving?.events as ResultReceiver | undefined)?.onPageResult?.(request.data, viewNameOf(topPage()!.route))
    }
  }
  finally {
    // Also where the receiver fails on the result: the page has done its work, and doing it again would be worse.
    receiving = undefined
    goBack(steps)
    const next = postponed
    postponed = []
    next.forEach(run => run())
  }
}

/**
 * Only the page on display may open or close pages: a late timer or a second tap of a covered page
 * does nothing. A page that acts on a result just handed to it does so once it is on display.
 */
export function navigateFrom(page: PageEntry | undefined, run: () => void) {
  if (!page || page === topPage()) run()
  else if (page === receiving) postponed.push(() => navigateFrom(page, run))
}

/**
 * Closes a page with its result. One that another page covers has done its work all the same: it closes
 * when it shows again. One that was left while it was still storing something only tells its opener, which
 * would go on showing what no longer holds; a selector that was left chose nothing.
 */
export function finishFrom(page: PageEntry | undefined, opener: PageEntry | undefined, request: BackRequest) {
  if (!page || page === topPage() || page === receiving) return navigateFrom(page, () => goBackWith(request))
  if (pageStack.pages.includes(page)) {
    watch(() => page === topPage() || !pageStack.pages.includes(page), () => finishFrom(page, opener, request), { once: true })
    return
  }
  const name = viewNameOf(page.route)
  if (!opener || !pageStack.pages.includes(opener) || name.endsWith('selector')) return
  (opener.events as ResultReceiver | undefined)?.onPageResult?.(request.data, name)
}
