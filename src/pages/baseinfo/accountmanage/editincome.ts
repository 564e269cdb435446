/*
 * Edits an income account: `accountKinds[2]` supplies type `otherincome` and the root shared with
 * fees.
 */
import { AccountEditor, type AccountRecord } from './AccountEditor'
import { accountKinds } from './accountKinds'

export class IncomeEditor extends AccountEditor {
  override values: AccountRecord = { code: '', aid: 0, parentfullname: '', parentid: 0, fullname: '', issys: false }

  constructor() {
    super(accountKinds[2])
  }
}
