/*
 * Holds the kinds of the four funds bills in menu order, and opens the view whose name it is
 * given.
 */
import { BasePage } from '@/base/BasePage'
import { BillType } from '@/core/bills/BillType'
import { billKind } from '@/core/bills/billKinds'

export class FundsIndex extends BasePage {
  override title = '资金管理'
  readonly bills = [BillType.CustomerPayment, BillType.SupplierPayment, BillType.Cost, BillType.Income].map(billtype => billKind(billtype))

  onClickMenu(pagename: string) {
    this.openView(pagename)
  }
}
