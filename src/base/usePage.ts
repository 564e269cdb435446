import { getCurrentInstance, inject, onMounted, onUnmounted, provide, watch } from 'vue'
import { PageParamStore } from '@/core/PageParamStore'
import { attachPage, pageBelow, pageEntryKey, topPage } from '@/platform/pages'
import type { BasePage } from './BasePage'
import { PageScope, pageScopeKey } from './overlay'

/**
 * Creates the object of a page, or of a section inside one, and connects it to its view. The first one
 * on a page is the page itself, which gets the page's events. A section lives as long as its component.
 */
export function usePage<T extends BasePage>(Page: new () => T): T {
  const entry = inject(pageEntryKey)
  const component = getCurrentInstance()
  if (!entry || !component) throw new Error(`${Page.name} stands on no page`)

  const outer = inject(pageScopeKey, undefined)
  const section = outer !== undefined
  const scope = outer ?? new PageScope()
  if (!section) provide(pageScopeKey, scope)

  const page = new Page()
  page.attach({ entry, opener: pageBelow(1), scope, refs: () => component.refs })
  if (section) {
    page.onLoad({})
    onUnmounted(() => page.onUnload())
  }
  else {
    // After a change of the code during development, the new object gets the parameters of the old one.
    const before = import.meta.hot && entry.events as BasePage | undefined
    if (before) entry.query.__param_id__ = String(PageParamStore.setPageParam(before._request_params))
    attachPage(entry, page)
  }
  onMounted(() => page.onReady())
  watch(() => topPage() === entry, onTop => onTop && page.onReturn(), { flush: 'sync' })
  return page
}

/** For a component that frames a page's view: the page finds the search bar, pickers and the like in it as in its own view. */
export function useLentControls(page: BasePage) {
  const component = getCurrentInstance()!
  page.lendControls(() => component.refs)
}
