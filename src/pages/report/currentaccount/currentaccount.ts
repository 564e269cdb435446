import { TabPageBase } from '@/base/TabPageBase'

/** Who owes the company, and whom it owes, side by side. */
export class CurrentAccount extends TabPageBase {
  override title = '往来账'
  override tabBars = [
    { id: 'customerreceivables', name: '查应收' },
    { id: 'suppliercope', name: '查应付' },
  ]
}
