import type { Row } from '@/base/BasePage'
import { billKind } from '@/core/bills/billKinds'
import { BusinessList } from './BusinessList'

/** Purchases and what went back to the suppliers. Its whole drawer is bound to the conditions. */
export class BuyList extends BusinessList {
  override title = '采购明细'
  override pageId = 'buy_history'
  override readonly powercode = 21240
  override sortFields = ['billdate']
  readonly billtypes = [-1, 502, 504]
  override summary: Row = { qty: 0, taxedmoney: 0, billarap: 0 }
  override conditionparam: Row = {
    keywords: '', begindate: '', enddate: '', dfullname: '', cfullname: '', sfullname: '', gfullname: '', isgift: '-1', ifsettled: '-1',
    billcode: '', remark: '', billtypes: '-1', ifred: 'false', billtype: '2101', did: '', dnode: '', cid: '-1', brandid: '',
    gid: '', gnode: '', cnode: '', sid: '-1', sinoutid: '-1', sinoutfullname: '', snode: '', bill501: true, bill502: true, bill503: true,
    dealsfullname2: '', brandname: '', creatorfullname: '', postorfullname: '', pagetype: 'erp', usedeal1: 0, usedeal2: 0, usedeal3: 0,
    dealsfullname: '', deal1id: '', deal2id: '', postedstatus: '-1',
  }

  override getDefaultConditionParam(): Row {
    return {
      ifsettled: '-1', billtypes: '-1', sid: '-1', sinoutid: '-1', cid: '-1', postedstatus: '-1',
      brandid: '', sfullname: '', sinoutfullname: '', did: '', dnode: '', dfullname: '', cfullname: '',
    }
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
