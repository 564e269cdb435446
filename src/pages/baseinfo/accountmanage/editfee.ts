/*
 * Edits a fee: `accountKinds[1]` supplies type `fee` and root `00004`, `AccountEditor` the
 * behaviour.
 */
import { AccountEditor, type AccountRecord } from './AccountEditor'
import { accountKinds } from './accountKinds'

export class FeeEditor extends AccountEditor {
  override values: AccountRecord = { code: '', aid: 0, parentfullname: '', parentid: 0, fullname: '' }

  constructor() {
    super(accountKinds[1])
  }
}
