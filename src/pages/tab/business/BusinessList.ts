import type { Row } from '@/base/BasePage'
import { ReportBase } from '../../report/ReportBase'
import type { PageQuery } from '@/platform/pages'

/** What a choice of the drawer is asked with: its codes, or `all` where "全部" is chosen. */
export function asked<T>(codes: unknown, all: T) {
  return String(codes) === '-1' ? all : codes
}

/**
 * A list of the business tab. The four differ in what they ask when, which operators are used to:
 * their fields tell how, `periodFields` among them. The period in "begindate" and "enddate" is this
 * month's again with each load; one in other fields stays as chosen.
 */
export abstract class BusinessList extends ReportBase {
  override dateRangeType = 'thisMonth'
  override groupEnable = true
  /** Whoever may view this sees the list. */
  abstract readonly powercode: number
  /**
   * Choices in the drawer that wait for its "确认", when `takeFilter` makes conditions of them. All
   * others are conditions as soon as they are tapped, and go with the next query, whatever starts it.
   */
  filter: Row = {}
  /** Leaving the drawer by its side or by the back key counts as "确认". */
  readonly closeConfirms: boolean = false
  /** Without it there is nothing to see here, and nothing is asked. */
  haveFun = true

  get enableDelivery(): boolean {
    return Boolean(this.getConfig().EnableReceiveAndDeliveryByEnterprice)
  }

  override onLoad(query?: PageQuery) {
    this.haveFun = this.hasViewPower(this.powercode)
    if (this.haveFun) return super.onLoad(query)
    this.datasource = []
    this.liststore.reset()
    this.showMessage('暂无权限')
  }

  /** The tab page asks for it whenever the list comes into view. */
  searchData() {
    this.onLoad({})
  }

  /** Taking down a long list takes a while: what comes into view next should not wait for it. */
  keepFirstPage() {
    this.cancelRequest()
    this.reportparam.pagenumber = 0
    this.datasource = this.datasource.slice(0, this.reportparam.pagerow)
  }

  closeSearchbar() {
    this.drawerShow = false
    this.closeSearchBar('searchbar')
    this.closeSearchBar('pickerDateRange')
  }

  // The filter drawer

  getDefaultFilter(): Row {
    return {}
  }

  /** What "重置" puts in place. All other conditions stay. */
  abstract override getDefaultConditionParam(): Row

  takeFilter() {}

  confirmValue() {
    this.drawerShow = false
    this.takeFilter()
    this.reload()
  }

  clear() {
    this.drawerShow = false
    this.filter = this.getDefaultFilter()
    Object.assign(this.conditionparam, this.getDefaultConditionParam())
    this.doQuery()
  }

  override close() {
    super.close()
    if (this.closeConfirms) this.confirmValue()
  }
}
