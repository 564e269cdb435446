/*
 * Sets up DealerBalances for suppliers: aptotal is ranked, and suppliercopecheck is the statement
 * view.
 */
import { DealerBalances } from './DealerBalances'

export class SupplierCope extends DealerBalances {
  override title = '查应付'
  override pageId = 'arap_apbydealer_bybilldate'
  override readonly balance = { text: '应付余额', field: 'aptotal' }
  override readonly dealers = 'supplier'
  override readonly statement = 'suppliercopecheck'
}
