import type { Row } from '@/base/BasePage'
import { firstRows } from '@/services/paging'
import { BaseInfoList } from '../BaseInfoList'
import type { Store } from './stockeditor'

/** The company's stores. */
export class StockManage extends BaseInfoList<Store> {
  readonly noun = '仓库'
  override title = '仓库资料'
  /** The service wants lists of stores paged like this; most others take `firstPage()`, which is the default. */
  override reportparam: Row = { ...firstRows }

  add() {
    this.openView('stockeditor')
  }

  /** A row without an id has no stored record to load, so it opens an empty editor. */
  onItemClick({ sid }: Store) {
    this.openView('stockeditor', sid ? { data: { sid } } : {})
  }

  override getDefaultConditionParam(): Row {
    return { showtree: false, showline: true, bastype: 'store', keywords: '', showstop: false, showstopstatus: '2' }
  }
}
