import type { Row } from '@/base/BasePage'
import { SelectorPageBase } from '@/base/SelectorPageBase'

/** Picks records by their names. */
export class NameSelector extends SelectorPageBase {
  /** Hint of the search bar; without one there is none. */
  placeholder = ''
  /** The opener may also take none of them. */
  showClear = false
  override conditionparam: Row = { showtree: false, showline: false, searchkey: '' }
  override reportparam: Row = { pagerow: 20, pagenumber: 0, parid: 0 }

  override getParam() {
    super.getParam()
    this.showClear = Boolean(this._request_params.showClear)
  }

  override onClearClick() {
    this.finish({ [this.primaryKey]: 0, fullname: '' })
  }
}
