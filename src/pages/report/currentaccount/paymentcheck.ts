import { reportedTypes } from '@/core/bills/reportedTypes'
import { MoneyCheck } from './MoneyCheck'

/** What was received. The names of the two views are the wrong way round, everywhere. */
export class PaymentCheck extends MoneyCheck {
  override readonly pageIds = ['arap_skhistory', 'arap_return_arbyaccount_app'] as const
  override readonly billtypes = reportedTypes.received
  override readonly moneyField = 'sktotal'
  override readonly twin = 'receiptcheck'
}
