/*
 * Sets up DealerStatement for one customer: it names the fields of the amounts and the page that
 * records a receipt.
 */
import { DealerStatement } from './DealerStatement'

export class CustomerReceivablesCheck extends DealerStatement {
  override title = '应收对账'
  override pageId = 'arap_detail_arbydealer_bybilldate'
  override billType = 2201
  override readonly side = {
    type: 0, before: 'armoney', raised: 'raisearmoney', settled: 'reducearmoney', balance: 'artotal', pay: 'paybycustomer',
  } as const
}
