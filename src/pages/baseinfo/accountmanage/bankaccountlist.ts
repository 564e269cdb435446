import type { Row } from '@/base/BasePage'
import { BaseInfoList } from '../BaseInfoList'
import { type AccountKind, accountKinds } from './accountKinds'

export interface AccountRow {
  aid: number
  code: string
  fullname: string
  /** 1: deleted. */
  flag: number
  /** The opening balance of a bank account. */
  initotal: number | string
}

/** The accounts of one kind. The opener's `type` is its place in `accountKinds`. */
export class BankAccountList extends BaseInfoList<AccountRow> {
  override target = 'qx.erp.bll.bas.account.getlist'

  get kind(): AccountKind {
    return accountKinds[Number(this._request_params.type)] ?? accountKinds[0]
  }

  get noun() {
    return this.kind.name
  }

  /** The title and the conditions depend on the kind, which only the parameters tell. */
  override getParam() {
    this.title = this.kind.title
    this.conditionparam = this.getDefaultConditionParam()
    this.reportparam.pagetype = this.kind.bastype
  }

  add() {
    this.openView(this.kind.editor)
  }

  toEditaccount({ aid, initotal }: AccountRow) {
    this.openView(this.kind.editor, { aid, initotal })
  }

  override getDefaultConditionParam(): Row {
    const { bastype, root } = this.kind
    return {
      bastype, pagetype: bastype, root, pnode: '00000', showtree: false, showline: true, showstop: false, keywords: '', showstopstatus: '2',
    }
  }
}
