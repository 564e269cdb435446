import type { Row } from '@/base/BasePage'
import { FreshList } from '@/base/FreshList'
import { firstPage } from '@/services/paging'

/** Records of one kind, which the operator searches, filters, adds and opens. `BaseInfoList.vue` draws it. */
export abstract class BaseInfoList<T extends object> extends FreshList<T> {
  override target = 'qx.erp.bll.bas.baseinfomanager.getlist'
  override conditionparam = this.getDefaultConditionParam()
  override reportparam: Row = firstPage()

  /** What the operator calls such a record. */
  abstract readonly noun: string

  /** The page shows its `aside` slot instead of the list. */
  get aside(): boolean {
    return false
  }

  abstract add(): void

  override get firstStep() {
    return { text: `新增${this.noun}`, take: () => this.add() }
  }

  /** The home tab's search passes on the words that were typed there. */
  override getParam() {
    super.getParam()
    const { keywords } = this._request_params
    if (keywords) this.conditionparam.keywords = keywords
  }
}
