import { TabPageBase } from '@/base/TabPageBase'
import type { BusinessList } from '../../report/BusinessList'

/** Where an operator finds the bills of these weeks. Its four lists are asked anew whenever one comes into view. */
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

  override onTabChange(index: number) {
    const left = this.section<BusinessList>()
    super.onTabChange(index)
    // A list that is only drawn now asks by itself.
    const list = this.section<BusinessList>()
    list?.searchData()
    list?.closeSearchbar()
    // The next look at the other one asks anew.
    this.after(1000, () => left !== this.section() && left?.keepFirstPage())
  }
}
