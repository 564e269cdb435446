import type { Row } from '@/base/BasePage'
import { conditionOf, ReportBase } from '../ReportBase'

/** The money that was received or paid in a period, by bill or by account. `MoneyCheck.vue` draws it. */
export abstract class MoneyCheck extends ReportBase {
  override dateRangeType = 'thisMonth'
  override groupEnable = true
  override readonly bothDates = true
  override readonly resetKeepsRest = true
  override readonly emptyTotals = true
  override readonly closeConfirms = true
  override filter: Row = this.getDefaultFilter()
  override conditionparam: Row = {
    billcode: '', remark: '', ifred: false, billdatetype: 0, billtypes: '-1', keywords: '', accid: '', acctnode: '', cid: '', aid: '',
    cfullname: '', reconciliationtype: '0',
  }

  /** The ids of the two reports on the server. */
  abstract readonly pageIds: readonly [byBill: string, byAccount: string]
  /** The types of bill that the filter offers. */
  abstract readonly billtypes: readonly number[]
  /** The field with the money of a bill. */
  abstract readonly moneyField: string
  /** The view name of the other page: that of payments for receipts, that of receipts for payments. */
  abstract readonly twin: string
  /** The report on display: 0 by bill, 1 by account. */
  tabCheckedIndex = 0

  get field(): string {
    return this.tabCheckedIndex ? 'totalmoney' : this.moneyField
  }

  override getParam() {
    this.pageId = this.pageIds[0]
    // Statistics pass the days of the tapped row in `datasource`.
    const { datasource } = this._request_params
    super.getParam()
    if (!datasource) return
    const { begindate, enddate } = datasource as Row
    Object.assign(this.conditionparam, { begindate, enddate })
    this.alignDates()
  }

  override getDefaultFilter(): Row {
    return { account: { aid: '-1', tnode: '' }, billtypes: '-1', cid: '-1' }
  }

  override getDefaultConditionParam(): Row {
    return { accid: undefined, aid: undefined, acctnode: '', billtypes: '-1', cid: '' }
  }

  override takeFilter() {
    const { account, billtypes, cid } = this.filter
    const aid = conditionOf(account.aid, undefined)
    Object.assign(this.conditionparam, { accid: aid, aid, acctnode: conditionOf(account.tnode, undefined), billtypes, cid: conditionOf(cid, '') })
  }

  tabClick(index: number) {
    this.tabCheckedIndex = index
    this.conditionparam.pageid = this.pageIds[index]
    this.reload()
  }

  openTwin() {
    const { begindate, enddate } = this.conditionparam
    this.replaceView(this.twin, { begindate, enddate })
  }
}
