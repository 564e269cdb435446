import type { Row } from '@/base/BasePage'
import { ListPageBase } from '@/base/ListPageBase'
import type { Store } from './stockeditor'

/** The company's stores. */
export class StockManage extends ListPageBase<Store> {
  override title = '仓库资料'
  override target = 'qx.erp.bll.bas.baseinfomanager.getlist'
  override conditionparam = this.getDefaultConditionParam()
  override reportparam: Row = { pagerow: 20, pagenumber: 0, pagetype: 'erp', count: 20, start: 0, parid: 0 }

  addStore() {
    this.openView('stockeditor')
  }

  onItemClick({ sid }: Store) {
    if (sid) this.openView('stockeditor', { bastype: 'store', data: { sid }, nofilter: true })
    else this.addStore()
  }

  override onPageResult(data: unknown, viewname: string) {
    super.onPageResult(data, viewname)
    this.doQuery()
  }

  override getDefaultConditionParam(): Row {
    return { showtree: false, showline: true, bastype: 'store', keywords: '', showstop: false, showstopstatus: '2' }
  }
}
