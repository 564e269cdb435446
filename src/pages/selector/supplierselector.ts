/*
 * Sets up the dealer selector for suppliers, with its own search conditions and 11 rows to a page.
 */
import type { Row } from '@/base/BasePage'
import { firstPage } from '@/services/paging'
import { DealerSelector } from './DealerSelector'

export class SupplierSelector extends DealerSelector {
  override title = '供应商选择'
  override bastype = 'supplier' as const
  override noun = '供应商'
  override conditionparam: Row = {
    searchkey: '', showtree: true, showline: true, groupid: '2', root: '00002',
    noid: '', onlycustomerandsupplier: 'false', dealscope: 0, showhzstatus: -1,
  }

  override reportparam: Row = firstPage({ pagerow: 11 })

  /**
   * Extends the inherited record with the supplier group, the same 2 that `conditionparam` sends
   * as text.
   */
  protected override record() {
    return { ...super.record(), groupid: 2 }
  }
}
