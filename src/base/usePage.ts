import { getCurrentInstance, inject, onMounted, onUnmounted, provide, watch } from 'vue'
import { attachPage, pageBelow, pageEntryKey, topPage } from '@/platform/pages'
import type { BasePage } from './BasePage'
import { PageScope, pageScopeKey } from './overlay'

/**
 * Makes the class of a page, or of a section inside one, and joins it to its view. The first one
 * on a page is the page itself: it gets the page's events. A section lives as long as its component.
 */
export function usePage<T extends BasePage>(Page: new () => T): T {
  const entry = inject(pageEntryKey)
  const component = getCurrentInstance()
  if (!entry || !component) throw new Error(`${Page.name} stands on no page`)

  const section = entry.events !== undefined
  const scope = section ? inject(pageScopeKey)! : new PageScope()
  if (!section) provide(pageScopeKey, scope)

  const page = new Page()
  page.attach({ entry, opener: pageBelow(1), scope, refs: () => component.refs })
  if (section) {
    page.onLoad({})
    onUnmounted(() => page.onUnload())
  }
  else {
    attachPage(entry, page)
  }
  onMounted(() => page.onReady())
  watch(() => topPage() === entry, onTop => onTop && page.onReturn(), { flush: 'sync' })
  return page
}
