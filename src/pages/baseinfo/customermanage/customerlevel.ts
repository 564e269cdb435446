import type { Row } from '@/base/BasePage'
import { FreshList } from '@/base/FreshList'
import { baseinfoService } from '@/services/baseinfoService'
import { firstPage } from '@/services/paging'
import { deleteRow } from '../deleteRow'

interface ListedLevel {
  dealertypeid: number
  fullname: string
  /** The price rule in words. */
  defaultprice?: string
}

/** The company's customer levels, to change and delete. New ones can't be added here. */
export class CustomerLevelList extends FreshList<ListedLevel> {
  override title = '客户级别'
  override target = 'qx.erp.bll.bas.dealerType.GetList'
  override reportparam: Row = firstPage()
  override conditionparam: Row = {
    showtree: true, showstop: false, pnode: '00000', root: '00000', bastype: 'customertype', showline: false, parentnode: '00000',
  }

  /** The first page has all levels. */
  override onReachBottom() {}

  editorlevel(data: ListedLevel) {
    this.openView('customerleveleditor', { data })
  }

  deleteLevel(data: ListedLevel) {
    return deleteRow(this, {
      key: data.dealertypeid,
      question: '是否确认删除？',
      remove: () => baseinfoService.baseRemove({ data, bastype: 'customertype' }),
      reload: () => this.reload(),
    })
  }
}
