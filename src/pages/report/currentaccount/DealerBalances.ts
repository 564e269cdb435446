/*
 * Ranks customers or suppliers by a single balance over a period. A subclass supplies the balance
 * field, the kind of selector and the view name of the statement; the chosen dealer goes straight
 * into the query conditions, next to the days named by periodFields.
 */
import type { Row } from '@/base/BasePage'
import { type Measure, RankedReport } from '../RankedReport'

/** What each customer owes, or what is owed to each supplier. `DealerBalances.vue` draws it. */
export abstract class DealerBalances extends RankedReport {
  override dateRangeType = 'thisMonth'
  override periodFields: [string, string] = ['beginmodifydate', 'endmodifydate']
  override readonly resetKeepsRest = true
  override readonly emptyTotals = true
  override readonly rankingKeepsPeriod = true
  override filter: Row = this.getDefaultFilter()
  override conditionparam: Row = {
    beginmodifydate: this.defaultBeginDate, endmodifydate: this.defaultEndDate, reconciliationtype: 0, billtype: 2204,
    did: '', cid: '', dfullname: '', showall: false, showzero: 0, keywords: '',
  }

  abstract readonly balance: Measure
  abstract readonly dealers: 'customer' | 'supplier'
  abstract readonly statement: string

  /**
   * A getter, because a subclass sets balance only after the fields of this class are initialized;
   * a field here would capture undefined.
   */
  override get measures() {
    return [this.balance]
  }

  override getDefaultFilter(): Row {
    return { cid: '' }
  }

  override getDefaultConditionParam(): Row {
    return { did: '', cid: '', dfullname: '', keywords: '' }
  }

  chooseDealer() {
    this.openSelector(this.dealers, { billType: false }, undefined, this.conditionparam, { did: 'did', dfullname: 'fullname' })
  }
}
