import type { Row } from '@/base/BasePage'
import { SelectorPageBase } from '@/base/SelectorPageBase'

/** A list of names from which records are picked. */
export class NameSelector extends SelectorPageBase {
  /** The hint in the search bar. Without a hint the page offers no search. */
  placeholder = ''
  /** Shows "清除", which hands back an empty choice. */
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
