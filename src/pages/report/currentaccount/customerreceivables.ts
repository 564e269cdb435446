/*
 * Sets up DealerBalances for customers: artotal is ranked, and customerreceivablescheck is the
 * statement view.
 */
import { DealerBalances } from './DealerBalances'

export class CustomerReceivables extends DealerBalances {
  override title = '查应收'
  override pageId = 'arap_arbydealer_bybilldate'
  override readonly balance = { text: '应收余额', field: 'artotal' }
  override readonly dealers = 'customer'
  override readonly statement = 'customerreceivablescheck'
}
