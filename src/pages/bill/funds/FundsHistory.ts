import type { Row } from '@/base/BasePage'
import { BillHistoryBase } from '../../report/BillHistoryBase'

const allAccounts: { aid: string, tnode?: string } = { aid: '-1' }

/** The history of receipts, payments, cost bills or income bills. At first it shows the posted ones. */
export abstract class FundsHistory extends BillHistoryBase {
  override target = 'qx.erp.bll.bill.billbllmanager.getdatalist'
  /** The field with the name that a row shows. */
  abstract readonly nameField: 'dfullname' | 'cfullname'
  /** The conditions that differ between these histories. */
  abstract readonly ownConditions: Row
  /** The accounts chosen in the filter. The query takes their ids and their tree nodes in fields of their own. */
  accountCondition = allAccounts

  override getDefaultConditionParam(): Row {
    return { ...super.getDefaultConditionParam(), billtype: String(this.billType), status: '20', cid: '-1', accid: '', acctnode: '', ...this.ownConditions }
  }

  onAccountChanged(rows: Row[]) {
    const joined = (field: string) => rows.map(row => row[field]).join(',')
    const all = joined('aid') === '-1'
    Object.assign(this.conditionparam, { accid: all ? '' : joined('aid'), acctnode: all ? '' : joined('tnode') })
  }

  override onFilterClear() {
    this.accountCondition = allAccounts
    super.onFilterClear()
  }
}
