import { watch } from 'vue'
import { goBack, type PageEntry, pageBelow, pageStack, pushPage, relaunch, replacePage, switchTab, topPage } from '@/platform/pages'
import { PageParamStore } from './PageParamStore'
import { RouteTable } from './routes'

interface OpenRequest {
  /** View name. Where it is given, `url` doesn't count. */
  name?: string
  url?: string
  /** The opened page gets this very record. */
  data?: object
}

interface BackRequest {
  delta?: number
  /** Closes the pages down to and including the nearest one of this view name. */
  name?: string
  /** The result for the page that shows then. If the key is present, it is handed over, whatever its value. */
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

/** The page that is being handed a result. */
let receiving: PageEntry | undefined
/** The pages that it opens or closes because of the result, which has to wait until it is on display. */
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
    // The page closes even if the receiver fails on the result: its work is done, and must not be done again.
    receiving = undefined
    goBack(steps)
    const next = postponed
    postponed = []
    next.forEach(run => run())
  }
}

/**
 * Only the page on display may open or close pages: a late timer or a second tap on a covered page
 * does nothing. A page that is just being handed a result may do so too, as soon as it is on display.
 */
export function navigateFrom(page: PageEntry | undefined, run: () => void) {
  if (!page || page === topPage()) run()
  else if (page === receiving) postponed.push(() => navigateFrom(page, run))
}

/**
 * Closes a page with its result. If another page covers it, it closes when it shows again. If the operator has left
 * it while it was still storing something, its opener only gets the result, as it would go on showing old data.
 * A selector that was left has no result.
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
