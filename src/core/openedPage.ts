import type { PageQuery } from '@/platform/pages'
import { PageParamStore } from './PageParamStore'

interface Page {
  onLoad(query?: PageQuery): void
}

/** For unit tests: a page that was opened with these parameters, as another page would open it. */
export function openedPage<T extends Page>(Page: new () => T, params: object = {}): T {
  const page = new Page()
  page.onLoad({ __param_id__: String(PageParamStore.setPageParam(params)) })
  return page
}
