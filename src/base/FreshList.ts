import type { Row } from './BasePage'
import { ListPageBase } from './ListPageBase'

/**
 * A list that asks again when it shows after something was stored. Pages opened from it may have changed
 * its rows, also where no answer told so.
 */
export class FreshList<T extends object = Row> extends ListPageBase<T> {
  override onShow() {
    super.onShow()
    this.refresh()
  }

  /** A page left while it was storing tells of it only when this one shows already. */
  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if (this.host?.entry.shown) this.refresh()
  }

  protected refresh() {
    if (this.liststore.outdated) this.doQuery()
  }
}
