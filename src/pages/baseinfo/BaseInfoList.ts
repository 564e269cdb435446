import type { Row } from '@/base/BasePage'
import { ListPageBase } from '@/base/ListPageBase'
import { firstPage } from '@/services/paging'

/** Records of one kind, which the operator searches, filters, adds and opens. `BaseInfoList.vue` draws it. */
export abstract class BaseInfoList<T extends object> extends ListPageBase<T> {
  override target = 'qx.erp.bll.bas.baseinfomanager.getlist'
  override conditionparam = this.getDefaultConditionParam()
  override reportparam: Row = firstPage()

  /** Something else stands in the place of the list. */
  get aside(): boolean {
    return false
  }

  abstract add(): void

  /** Another page may have been asked for something already. */
  override getParam() {
    super.getParam()
    const { keywords } = this._request_params
    if (keywords) this.conditionparam.keywords = keywords
  }

  /** What another page has stored must show. */
  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    if (this.isChangedBy(viewname, data)) this.doQuery()
  }

  /** Whether the page that closed with this result may have changed the rows. */
  protected isChangedBy(_viewname: string, _result: unknown): boolean {
    return true
  }
}
