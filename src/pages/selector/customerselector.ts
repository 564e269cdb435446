/*
 * Adapts the dealer selector to customers, who need a level besides name and code. The chosen
 * level goes into `quick`, where `missing` checks it before `record` puts it into the data that
 * the base class sends.
 */
import type { Row } from '@/base/BasePage'
import { config } from '@/core/config'
import { firstPage } from '@/services/paging'
import { DealerSelector } from './DealerSelector'

export class CustomerSelector extends DealerSelector {
  override title = '客户选择'
  override bastype = 'customer' as const
  override noun = '客户'
  override conditionparam: Row = {
    searchkey: '', onlyshowscoped: false, showtree: true, groupid: '1', root: '00001', dealertypeid: '', tfullname: '',
    noid: '', onlycustomerandsupplier: 'false', dealscope: 0, showhzstatus: -1,
  }

  override reportparam: Row = firstPage({ parid: '' })

  /** The picker for the customer's level is open. */
  choosingLevel = false

  /**
   * Closes one layer for each press: first the level picker, then whatever the base class has
   * open.
   */
  override onBackPress(): boolean {
    if (!this.choosingLevel) return super.onBackPress()
    this.choosingLevel = false
    return true
  }

  /**
   * The level's `fullname` is stored as `tfullname`, since `quick.fullname` holds the customer's
   * own name.
   */
  onCustomerConfirm({ dealertypeid, fullname }: { dealertypeid: number | string, fullname: string }) {
    Object.assign(this.quick, { dealertypeid, tfullname: fullname })
  }

  /**
   * The base class's messages come first. A level of 0 or '' counts as not chosen.
   */
  protected override missing() {
    return super.missing() ?? (this.quick.dealertypeid ? undefined : '请选择客户级别!')
  }

  /** The operator becomes the new customer's handler. */
  protected override record() {
    const { CID, CFullName } = config.getCurentUser()
    const { dealertypeid, tfullname } = this.quick
    return { ...super.record(), groupid: 1, dealertypeid, tfullname, defaultclerk: CID, cfullname: CFullName }
  }
}
