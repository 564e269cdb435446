import { reportedTypes } from '@/core/bills/reportedTypes'
import { MoneyCheck } from './MoneyCheck'

/** Money received. The names `paymentcheck` and `receiptcheck` are swapped throughout the app. */
export class PaymentCheck extends MoneyCheck {
  override readonly pageIds = ['arap_skhistory', 'arap_return_arbyaccount_app'] as const
  override readonly billtypes = reportedTypes.received
  override readonly moneyField = 'sktotal'
  override readonly twin = 'receiptcheck'
}
