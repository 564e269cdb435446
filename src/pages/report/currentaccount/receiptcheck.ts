import { reportedTypes } from '@/core/bills/reportedTypes'
import { MoneyCheck } from './MoneyCheck'

/** Money paid. The names `paymentcheck` and `receiptcheck` are swapped throughout the app. */
export class ReceiptCheck extends MoneyCheck {
  override readonly pageIds = ['arap_fkhistory', 'arap_return_apbyaccount_app'] as const
  override readonly billtypes = reportedTypes.paid
  override readonly moneyField = 'fktotal'
  override readonly twin = 'paymentcheck'
}
