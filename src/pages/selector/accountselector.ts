import type { Row } from '@/base/BasePage'
import { firstRows } from '@/services/paging'
import { NameSelector } from './NameSelector'

/** Picks one account from the account tree. */
export class AccountSelector extends NameSelector {
  override title = '科目选择'
  override placeholder = '科目搜索'
  override target = 'qx.erp.bll.bas.account.search'
  override primaryKey = 'aid'
  override queryparentKeyPairs = { parid: 'aid' }
  override pullDownRefresh = true
  override conditionparam: Row = { showtree: true, showline: false, searchkey: '' }
  override reportparam: Row = { ...firstRows }

  /** The opener's parameters are conditions: they can limit the list to some accounts. */
  override getParam() {
    super.getParam()
    Object.assign(this.conditionparam, this._request_params)
  }
}
