import type { Row } from '@/base/BasePage'
import { firstRows } from '@/services/paging'
import { BaseInfoList } from '../BaseInfoList'
import type { Store } from './stockeditor'

/** The company's stores. */
export class StockManage extends BaseInfoList<Store> {
  readonly noun = '仓库'
  override title = '仓库资料'
  override reportparam: Row = { ...firstRows }

  add() {
    this.openView('stockeditor')
  }

  onItemClick({ sid }: Store) {
    if (sid) this.openView('stockeditor', { bastype: 'store', data: { sid }, nofilter: true })
    else this.add()
  }

  override getDefaultConditionParam(): Row {
    return { showtree: false, showline: true, bastype: 'store', keywords: '', showstop: false, showstopstatus: '2' }
  }
}
