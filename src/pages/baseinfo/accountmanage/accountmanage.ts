import { BasePage } from '@/base/BasePage'
import { accountKinds } from './accountKinds'

/** The menu that opens the accounts of each kind. */
export class AccountManage extends BasePage {
  override title = '账户管理'
  readonly kinds = accountKinds

  tobankaccountlist(type = 0) {
    this.openView('bankaccountlist', { type })
  }
}
