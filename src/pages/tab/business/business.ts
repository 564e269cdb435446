import { TabPageBase } from '@/base/TabPageBase'
import type { BusinessList } from '../../report/BusinessList'

/** Recent bills in four lists. Each list is asked for anew whenever it comes into view. */
export class BusinessTab extends TabPageBase {
  override title = '业务单据'
  override tabBars = [
    { id: 'saledata', name: '销售' },
    { id: 'buydata', name: '采购' },
    { id: 'waredata', name: '仓库' },
    { id: 'fundsdata', name: '资金' },
  ]

  override onShow() {
    this.section<BusinessList>()?.searchData()
  }

  override onNewDay() {
    this.section<BusinessList>()?.searchNewDay()
  }

  override onTabChange(index: number) {
    const left = this.section<BusinessList>()
    super.onTabChange(index)
    // A list that is drawn for the first time is not known here yet, and asks by itself.
    const list = this.section<BusinessList>()
    list?.searchData()
    list?.closeSearchbar()
    // The list that was left keeps its first page only: it is asked for anew when it shows again.
    this.after(1000, () => left !== this.section() && left?.keepFirstPage())
  }
}
