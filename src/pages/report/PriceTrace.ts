/*
 * Queries and deletes traced prices, either of purchases or of sales. A derived page fixes the
 * side with `pricetype`, `dealer` and `ownConditions`, which `getParam` builds into the starting
 * conditions. The choosers are then given `conditionparam` to fill.
 */
import type { Row } from '@/base/BasePage'
import { firstPage } from '@/services/paging'
import { Request } from '@/services/request'
import { ReportBase } from './ReportBase'

export interface PriceTraceRow {
  id: string | number
  gfullname: string
  deal1name: string
  deal2name: string
  dfullname: string
  buyprice?: number
  saleprice?: number
  ufullname: string
}

/** The last price of each product with each customer or supplier. */
export abstract class PriceTrace extends ReportBase<PriceTraceRow> {
  override target = 'qx.erp.bll.bas.pricetrace.getlist'
  override pageId = 'bas_price_trace'
  override reportparam: Row = firstPage()
  readonly removeApi = 'qx.erp.bll.bas.pricetrace.batchdelete'
  abstract readonly pricetype: 'buy' | 'sale'
  abstract readonly dealer: 'customer' | 'supplier'
  /** The conditions in which the lists of purchase and sale prices differ. */
  abstract readonly ownConditions: Row

  /**
   * Doesn't call the base version, so neither a default period nor the opener's parameters get
   * into the conditions.
   */
  override getParam() {
    this.conditionparam = this.getDefaultConditionParam()
  }

  /**
   * `ownConditions` comes last, so a derived page can replace any of the shared values as well as
   * add its own.
   */
  override getDefaultConditionParam(): Row {
    return {
      dfullname: '', gfullname: '', billcode: '', did: '', bid: '', bnode: '', gid: '', gnode: '', cid: '', cnode: '',
      pricetype: this.pricetype, showtree: true, showstop: false, pnode: '00000', root: '00000', showline: false,
      pagetype: 'erp', pageid: this.pageId, deal1id: '', deal2id: '', deal3id: 0, dealsfullname: '', ...this.ownConditions,
    }
  }

  chooseDealer() {
    const record = this.dealer === 'supplier' ? { root: '00002', groupid: 2 } : { root: '00001', groupid: 1 }
    this.openSelector(this.dealer, record, undefined, this.conditionparam, { did: 'did', dfullname: 'fullname', dnode: 'tnode' })
  }

  chooseCategory() {
    this.openSelector('dealerclassfiy', { bastype: 'goods' }, undefined, this.conditionparam, { gnode: 'parenttnode', gfullname: 'parentfullname' })
  }

  /**
   * The list is queried again only once the service has answered. If the request throws, `doQuery`
   * isn't reached and the rows stay as they are.
   */
  deletePrice(row: PriceTraceRow) {
    return this.exclusive(`remove ${row.id}`, async () => {
      await Request.store(this.removeApi, { selectedkids: row.id, pricetype: this.pricetype })
      this.doQuery()
    }, '删除价格各种失败!')
  }
}
