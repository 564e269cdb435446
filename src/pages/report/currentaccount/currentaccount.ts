import { TabPageBase } from '@/base/TabPageBase'

/** The balances of customers and those of suppliers, a tab each. */
export class CurrentAccount extends TabPageBase {
  override title = '往来账'
  override tabBars = [
    { id: 'customerreceivables', name: '查应收' },
    { id: 'suppliercope', name: '查应付' },
  ]
}
