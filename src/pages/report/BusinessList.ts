import type { PageQuery } from '@/platform/pages'
import { ReportBase } from './ReportBase'

/**
 * A list of the business tab. The four lists differ in when a choice takes effect, and operators are used
 * to it: their fields say how. Each load puts this month back into `begindate` and `enddate`. Only a list
 * with other `periodFields` keeps the chosen period.
 */
export abstract class BusinessList extends ReportBase {
  override dateRangeType: string | number = 'thisMonth'
  override groupEnable = true
  /** The power that an operator needs to see the list. Without it everybody sees the list. */
  readonly powercode?: number
  override readonly resetKeepsRest = true
  /** Whether the operator has that power. Without it the service is not asked for any rows. */
  haveFun = true
  /** The operator has chosen the period on display. */
  private periodChosen = false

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

  /** Once deliveries are switched off, the drawer no longer shows the delivery status. One chosen before must not go on hiding rows. */
  protected forgetDelivery() {
    if ('postedstatus' in this.conditionparam) this.conditionparam.postedstatus = '-1'
  }

  override onPeriodChosen() {
    this.periodChosen = true
    super.onPeriodChosen()
  }

  /** Called by the tab page whenever the list comes into view. */
  searchData() {
    const [begin, end] = this.periodFields
    // Loading puts this month back into `begindate`.
    this.periodChosen &&= begin !== 'begindate'
    if (!this.periodChosen) Object.assign(this.conditionparam, { [begin]: this.defaultBeginDate, [end]: this.defaultEndDate })
    this.onLoad({})
  }

  /** The client comes back to sight on another day, while the list has been in view all the time: a chosen period stays. */
  searchNewDay() {
    if (this.periodChosen) this.reload()
    else this.searchData()
  }

  /** Removing the rows of a long list takes a while. It is done while the list is out of sight, so that nobody waits for it. */
  keepFirstPage() {
    // The first page may still be on its way. It isn't cancelled, as a swipe may lead back here without a new query.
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
