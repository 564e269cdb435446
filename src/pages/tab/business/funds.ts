/*
 * Lists the flow of money, with a drawer whose choices wait in `filter`. `takeFilter` turns them
 * into conditions when the drawer is confirmed or left, and the next query sends them. A reset
 * renews both `filter` and the conditions that belong to the drawer.
 */
import type { Row } from '@/base/BasePage'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { DateRangePresets } from '@/core/DateRangePresets'
import { signedYuan } from '@/core/formatter'
import { BusinessList } from '../../report/BusinessList'
import { conditionOf } from '../../report/ReportBase'

/** Money that came into the company's accounts, and money that went out. */
export class FundsList extends BusinessList {
  override pageId = 'finance_foundsflow'
  override readonly powercode = 2412
  override periodFields: [string, string] = ['beginmodifydate', 'endmodifydate']
  override readonly closeConfirms = true
  readonly billtypes = reportedTypes.money
  override summary: Row = { totalj: 0, totald: 0 }
  /**
   * Can be called this early because `getDefaultFilter` reads no fields. It builds a new object
   * each time, so a reset never brings back a changed `filteraccount`.
   */
  override filter: Row = this.getDefaultFilter()
  override conditionparam: Row = {
    ...DateRangePresets.getDateRange(this.dateRangeType), billtype: '2412', anode: '', cid: '', flowtype: '-1', billtypes: '-1', keywords: '',
    aid: '', reconciliationtype: '0', isreconciliation: '0', rflag: '-1', dfullname: '', cfullname: '', afullname: '',
  }

  override getDefaultFilter(): Row {
    return { filteraccount: { aid: '-1', tnode: '' }, filterhandling: '-1', filterflowaccount: '-1' }
  }

  /**
   * Leaves out `keywords` and the period, which therefore survive a reset.
   */
  override getDefaultConditionParam(): Row {
    return { anode: '', cid: '', flowtype: '-1', billtypes: '-1' }
  }

  /**
   * Of the chosen account only `tnode` becomes a condition, sent as `anode`; `aid` stays behind in
   * `filter`. A `tnode` of "-1" gives undefined, while `flowtype` is sent as "-1" unchanged.
   */
  override takeFilter() {
    const { filteraccount, filterhandling, filterflowaccount } = this.filter
    Object.assign(this.conditionparam, {
      anode: conditionOf(filteraccount.tnode, undefined), cid: conditionOf(filterhandling, ''), flowtype: filterflowaccount,
    })
  }

  /**
   * Returns the amount itself as text with its sign, such as "-￥30.5" for -30.5.
   */
  setMonneyStyle(difference: number): string {
    return signedYuan(difference)
  }
}
