import type { Row } from '@/base/BasePage'
import { billKind } from '@/core/bills/billKinds'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { BusinessList } from '../../report/BusinessList'
import { buyChoices, buyConditions } from '../../report/buyreporthistory/buyConditions'

/** Purchases and purchase returns. All choices of the drawer are bound to `conditionparam`, none to `filter`. */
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

  /** The order from the second query on; the first one leaves it to the service. */
  override getSortPattern(): string {
    return 'billdate desc'
  }

  /** Asks with `reload`, which keeps the order in force; `doQuery` would set the one above. */
  override onFilterConfirm() {
    this.close()
    this.reload()
  }

  chooseCategory() {
    this.openSelector('dealerclassfiy', { billType: false, bastype: 'supplier', title: '供应商分类' }, undefined, this.conditionparam, {
      did: 'parentid', dnode: 'parenttnode', dfullname: 'parentfullname',
    })
  }

  /** Without `backFrom` in its parameters, the bill stays open after it was saved. */
  viewDetail({ billtype, billid }: Row) {
    const viewname = billKind(billtype)?.page
    if (viewname) this.openView(viewname, { billid })
  }
}
