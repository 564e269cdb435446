/*
 * Sets up DealerStatement for one supplier; aptotal is read both from the opening row and from the
 * rows of bills.
 */
import { DealerStatement } from './DealerStatement'

export class SupplierCopeCheck extends DealerStatement {
  override title = '应付对账'
  override pageId = 'arap_detail_apbydealer_bybilldate'
  override billType = 2211
  override readonly side = {
    type: 1, before: 'aptotal', raised: 'raiseapmoney', settled: 'reduceapmoney', balance: 'aptotal', pay: 'payforsupplier',
  } as const
}
