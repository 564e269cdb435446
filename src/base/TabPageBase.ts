import { BasePage } from './BasePage'

export interface TabBar {
  id: string
  name: string
}

interface PagerEvent { detail: { current?: number, source: string } }

/**
 * A page whose tabs are sections. Its view draws section i only once `tabActivedIndexes[i]` is true,
 * under the reference "item" + i; the section makes itself known with `defineExpose({ page })`.
 */
export class TabPageBase extends BasePage {
  tabIndex = 0
  tabBars: TabBar[] = []
  /** Which tabs have been shown. Their sections stay drawn. */
  tabActivedIndexes = [true]
  /** The tab on which the last swipe began. */
  preIndex = 0

  onTabChange(index: number) {
    this.tabIndex = index
    this.tabActivedIndexes[index] = true
  }

  /** Takes the `change` event of an `x-pager` around the sections. */
  swiperChange({ detail: { current = 0, source } }: PagerEvent) {
    if (source !== 'touch') return
    // A swipe on the first tab returns to the tab on which the previous swipe began, unless that was its neighbour.
    if (this.tabIndex === 0 && this.preIndex > 1) {
      this.tabIndex = this.preIndex
      return
    }
    this.preIndex = this.tabIndex
    this.onTabChange(current)
  }

  /** The section of a tab; undefined until the tab was first shown. */
  section<T extends BasePage = BasePage>(index = this.tabIndex): T | undefined {
    // Vue gives references inside a `v-for` as lists.
    const [view] = [this.control<{ page: T } | { page: T }[]>(`item${index}`)].flat()
    return view?.page
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    this.section()?.onPageResult(data, viewname)
  }
}
