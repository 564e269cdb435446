import type { Row } from '@/base/BasePage'
import type { ListReply } from '@/base/ListStore'
import { config } from '@/core/config'
import { isApiResult } from '@/services/ApiResult'
import { baseinfoService } from '@/services/baseinfoService'
import { DealerSelector } from './DealerSelector'

interface CustomerLevel { dealertypeid: number | string, fullname: string }

export class CustomerSelector extends DealerSelector {
  override title = '客户选择'
  override bastype = 'customer' as const
  override noun = '客户'
  override conditionparam: Row = {
    searchkey: '', onlyshowscoped: false, showtree: true, groupid: '1', root: '00001', dealertypeid: '', tfullname: '',
    noid: '', onlycustomerandsupplier: 'false', dealscope: 0, showhzstatus: -1,
  }

  override reportparam: Row = { orders: '', parid: '', pagetype: 'erp', displaytype: 'tree', pagerow: 20, pagenumber: 0 }

  customerLevel: CustomerLevel[] = []
  levelState: 'idle' | 'loading' | 'failed' | 'loaded' = 'idle'
  /** The wheel with the levels is open. */
  choosingLevel = false

  override onBackPress(event: { from: string }): boolean | void {
    if (event.from !== 'backbutton' || !this.choosingLevel) return super.onBackPress(event)
    this.choosingLevel = false
    return true
  }

  override showQuickAdd() {
    void this.initCustomerLevel()
    super.showQuickAdd()
  }

  async initCustomerLevel() {
    if (this.levelState === 'loading' || this.levelState === 'loaded') return
    this.levelState = 'loading'
    try {
      const { data } = await baseinfoService.BaseinfoManager<ListReply<CustomerLevel> | undefined>({ method: 'getlist', data: {
        reportparam: { orders: '', parid: 0, pagetype: 'erp', displaytype: 'tree', pagerow: 99999, pagenumber: 0 },
        conditionparam: {
          showtree: true, showstop: false, pnode: '00000', root: '00000', bastype: 'customertype', showline: false, parentnode: '00000',
        },
      } })
      this.customerLevel = data?.datasource ?? []
      this.levelState = 'loaded'
    }
    catch (error) {
      if (!isApiResult(error)) throw error
      this.levelState = 'failed'
    }
  }

  onCustomerConfirm({ dealertypeid, fullname }: CustomerLevel) {
    Object.assign(this.quick, { dealertypeid, tfullname: fullname })
  }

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
