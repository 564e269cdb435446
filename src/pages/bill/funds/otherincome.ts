/*
 * Configures FeeBillBase for income bills with the type, wording and conditions; the behaviour is
 * inherited.
 */
import { BillType } from '@/core/bills/BillType'
import { FeeBillBase } from './FeeBillBase'

export class OtherIncome extends FeeBillBase {
  override readonly item = '收入'
  override readonly condition = { jd: '0' }
  override readonly remarkHint = '...'

  constructor() {
    super(BillType.Income)
  }
}
