import { reportedTypes } from '@/core/bills/reportedTypes'
import { MoneyCheck } from './MoneyCheck'

/** What was paid. The names of the two views are the wrong way round, everywhere. */
export class ReceiptCheck extends MoneyCheck {
  override readonly pageIds = ['arap_fkhistory', 'arap_return_apbyaccount_app'] as const
  override readonly billtypes = reportedTypes.paid
  override readonly moneyField = 'fktotal'
  override readonly twin = 'paymentcheck'
}
