/*
 * Edits a bank account, whose opening balance is kept beside `values` because it comes from the
 * opener's parameters. `onLoad` takes it over, `save` checks it before anything is sent, and
 * `toStore` adds it to the record.
 */
import { wrongNumber } from '@/core/typedNumber'
import type { PageQuery } from '@/platform/pages'
import { AccountEditor, type AccountRecord } from './AccountEditor'
import { accountKinds } from './accountKinds'

interface BankAccount extends AccountRecord {
  sid?: null
  bankaddress?: string
  bankaccountname?: string
  bankaccount?: string
}

export class BankAccountEditor extends AccountEditor<BankAccount> {
  override readonly categoryHint = '选择账户'
  override values: BankAccount = { code: '', parentfullname: '', parentid: 0, sid: null }
  /** The opening balance: as the list has it, until another one is typed. */
  initotal?: number | string

  /**
   * The balance is listed too, since `values` alone would not show that it was edited.
   */
  protected override get input() {
    return [this.values, this.initotal]
  }

  constructor() {
    super(accountKinds[0])
  }

  override onLoad(query?: PageQuery) {
    super.onLoad(query)
    this.initotal = this._request_params.initotal
  }

  override chooseCategory() {
    super.chooseCategory('银行信息')
  }

  override async save() {
    const wrong = wrongNumber('期初余额', this.initotal)
    if (wrong) this.showMessage(wrong)
    else await super.save()
  }

  protected override toStore() {
    return { ...this.values, initotal: this.initotal }
  }
}
