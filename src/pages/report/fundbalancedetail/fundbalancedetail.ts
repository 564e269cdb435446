/*
 * Lists the money flowing through the accounts, with filters for account, staff member and
 * direction. `takeFilter` carries the choices over into the conditions of the query.
 */
import type { Row } from '@/base/BasePage'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { difference } from '@/core/decimals'
import { signedYuan } from '@/core/formatter'
import { FundFlow } from '../FundFlow'
import { conditionOf } from '../ReportBase'

/** The money that went into and out of the company's accounts, day by day. */
export class FundBalanceDetail extends FundFlow {
  override title = '资金流水'
  override pageId = 'finance_foundsflow'
  override readonly resetKeepsRest = true
  override readonly closeConfirms = true
  readonly billtypes = reportedTypes.money
  /**
   * This runs during construction, so `getDefaultFilter` must not rely on fields set further down.
   */
  override filter: Row = this.getDefaultFilter()
  override conditionparam: Row = { ...this.startingConditions(), billtype: '2412', cid: '', anode: '', keywords: '', billtypes: '' }

  override getDefaultFilter(): Row {
    return { account: { aid: '', tnode: '' }, cid: '', flowtype: '' }
  }

  override getDefaultConditionParam(): Row {
    return { anode: '', cid: '', flowtype: '', billtypes: '' }
  }

  override takeFilter() {
    const { account, cid, flowtype } = this.filter
    // Of the chosen account only `tnode` is sent, under the name `anode`.
    Object.assign(this.conditionparam, { anode: conditionOf(account.tnode, undefined), cid: conditionOf(cid, ''), flowtype })
  }

  moneyOf({ totalj, totald }: Row): string {
    // Equal sums give "+￥0"; 0.1 in and 0.3 out give "-￥0.2".
    return signedYuan(difference(totalj, totald))
  }
}
