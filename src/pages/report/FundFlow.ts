/*
 * A base for lists of account movements under day headings: it sets the period fields, the page
 * size and a full set of starting conditions for derived pages to use.
 */
import type { Row } from '@/base/BasePage'
import { DateRangePresets } from '@/core/DateRangePresets'
import { firstPage } from '@/services/paging'
import { ReportBase } from './ReportBase'

const LAST_30_DAYS = 3

/** A list of money that moved through accounts, day by day. */
export abstract class FundFlow extends ReportBase {
  override groupEnable = true
  override periodFields: [string, string] = ['beginmodifydate', 'endmodifydate']
  override reportparam: Row = firstPage({ pagerow: 12 })

  /**
   * Fills the fields that `periodFields` names, because `getParam` of the base sets `begindate`
   * and `enddate` instead.
   */
  protected startingConditions(): Row {
    const { beginmodifydate, endmodifydate } = DateRangePresets.getDateRange(LAST_30_DAYS)
    return {
      beginmodifydate, endmodifydate, aid: '', reconciliationtype: '0', dfullname: '', cfullname: '', afullname: '',
      flowtype: '-1', rflag: '-1', isreconciliation: '0',
    }
  }
}
