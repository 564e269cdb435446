import type { Row } from '@/base/BasePage'
import { BillHistoryBase } from '../../report/BillHistoryBase'

const allAccounts: { aid: string, tnode?: string } = { aid: '-1' }

/** The receipts, payments, cost or income bills of a period; at first the posted ones of the last days. */
export abstract class FundsHistory extends BillHistoryBase {
  override target = 'qx.erp.bll.bill.billbllmanager.getdatalist'
  /** The field that names a row. */
  abstract readonly nameField: 'dfullname' | 'cfullname'
  /** Conditions that not all of these lists know. */
  abstract readonly ownConditions: Row
  /** The chosen chips. The conditions want ids and tree nodes apart. */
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
