import type { PageQuery } from '@/platform/pages'
import { ReportBase } from './ReportBase'

/**
 * A list of the business tab. The four differ in what they ask when, which operators are used to:
 * their fields tell how, `periodFields` among them. The period in "begindate" and "enddate" is this
 * month's again with each load; one in other fields stays as chosen.
 */
export abstract class BusinessList extends ReportBase {
  override dateRangeType: string | number = 'thisMonth'
  override groupEnable = true
  /** Whoever may view this sees the list; without it everybody does. */
  readonly powercode?: number
  override readonly resetKeepsRest = true
  /** Else there is nothing to see here, and nothing is asked. */
  haveFun = true

  override onLoad(query?: PageQuery) {
    this.haveFun = !this.powercode || this.hasViewPower(this.powercode)
    if (this.haveFun) {
      if (!this.enableDelivery) this.forgetDelivery()
      return super.onLoad(query)
    }
    this.datasource = []
    this.liststore.reset()
    this.showMessage('暂无权限')
  }

  /** Deliveries were switched off: nothing may be missing because of a choice that can't be seen any more. */
  protected forgetDelivery() {
    if ('postedstatus' in this.conditionparam) this.conditionparam.postedstatus = '-1'
  }

  /** The tab page asks for it whenever the list comes into view. */
  searchData() {
    this.onLoad({})
  }

  /** Taking down a long list takes a while: what comes into view next should not wait for it. */
  keepFirstPage() {
    // A swipe may lead back here without a new query: the first page still comes.
    if (!this.reportparam.pagenumber) return
    this.cancelRequest()
    this.reportparam.pagenumber = 0
    this.datasource = this.datasource.slice(0, this.reportparam.pagerow)
  }

  closeSearchbar() {
    this.drawerShow = false
    this.closeSearchBar('searchbar')
    this.closeSearchBar('pickerDateRange')
  }
}
