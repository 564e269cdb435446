/*
 * Configures FeeBillBase for cost bills with the type, wording and conditions; the behaviour
 * itself is inherited.
 */
import { BillType } from '@/core/bills/BillType'
import { FeeBillBase } from './FeeBillBase'

export class CostBill extends FeeBillBase {
  override readonly item = '费用'
  override readonly condition = { jd: '1', iid: '', disablecutoff: false, pagetype: 'fee' }
  override readonly hasOrigin = true

  constructor() {
    super(BillType.Cost)
  }
}
