import type { Row } from './BasePage'
import { ListPageBase } from './ListPageBase'

/**
 * A list that loads again when it is shown after something was stored: a page opened from it may have
 * changed its rows, even if it handed back no result.
 */
export class FreshList<T extends object = Row> extends ListPageBase<T> {
  override onShow() {
    super.onShow()
    this.refresh()
  }

  /** A page that was left while it was storing hands back its result only after this list is shown. */
  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if (this.host?.entry.shown) this.refresh()
  }

  protected refresh() {
    if (this.liststore.outdated) this.doQuery()
  }
}
