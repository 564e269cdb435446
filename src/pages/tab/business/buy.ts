import type { Row } from '@/base/BasePage'
import { billKind } from '@/core/bills/billKinds'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { BusinessList } from '../../report/BusinessList'
import { buyChoices, buyConditions } from '../../report/buyreporthistory/buyConditions'

/** Purchases and what went back to the suppliers. Its whole drawer is bound to the conditions. */
export class BuyList extends BusinessList {
  override title = '采购明细'
  override pageId = 'buy_history'
  override readonly powercode = 21240
  readonly billtypes = reportedTypes.purchases
  override summary: Row = { qty: 0, taxedmoney: 0, billarap: 0 }
  override conditionparam: Row = { ...buyConditions, brandid: '', postedstatus: '-1' }

  override getDefaultConditionParam(): Row {
    return { ...buyChoices, brandid: '', postedstatus: '-1' }
  }

  /** The first query leaves the order to the service. */
  override getSortPattern(): string {
    return 'billdate desc'
  }

  /** The order stays the one in force. */
  override onFilterConfirm() {
    this.close()
    this.reload()
  }

  chooseClass() {
    this.openSelector('dealerclassfiy', { billType: false, bastype: 'supplier', title: '供应商分类' }, undefined, this.conditionparam, {
      did: 'parentid', dnode: 'parenttnode', dfullname: 'parentfullname',
    })
  }

  /** The bill stays open after it was saved. */
  viewDetail({ billtype, billid }: Row) {
    const viewname = billKind(billtype)?.page
    if (viewname) this.openView(viewname, { billid })
  }
}
