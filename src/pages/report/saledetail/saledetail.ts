/*
 * Lists sales either as whole bills or as lines of goods, depending on the type that the opener
 * passes. The type settles title, pageId and the field that takes the store. Drawer choices wait
 * in the filter, while customer and category go straight into the conditions.
 */
import type { Row } from '@/base/BasePage'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { categoryConditions } from '@/core/categoryConditions'
import { ReportBase } from '../ReportBase'
import { saleChoices, saleConditions } from './saleConditions'

/** The sales of a period; opened for a product or a brand, the sales of that. */
export class SaleDetail extends ReportBase {
  override title = '销售经营明细'
  override pageId = 'sale_history'
  override dateRangeType = 'thisMonth'
  override groupEnable = true
  override readonly resetKeepsRest = true
  override sorts: ReportBase['sorts'] = { sortJ: { text: '金额', field: 'taxedmoney' }, sortM: { text: '毛利', field: 'profit' } }
  override readonly firstSort = 'asc'
  readonly billtypes = reportedTypes.sales
  type = ''
  override filter: Row = this.getDefaultFilter()
  override conditionparam: Row = { ...saleConditions }

  get ofGoods(): boolean {
    return this.type === 'goods'
  }

  override getParam() {
    // The fallback keeps the 'goods' that SaleGoodsDetail sets itself when its opener passes no
    // type.
    this.type = this._request_params.type ?? this.type
    if (this.ofGoods) {
      this.title = '商品销售明细'
      this.pageId = 'sale_detail'
    }
    // Runs after title and pageId are settled, so inherited code meets the final ones, and before
    // the lines below, which adjust what it has set.
    super.getParam()
    if (this.ofGoods) this.conditionparam.brandid = String(Number(this._request_params.brandid) ? this._request_params.brandid : '')
    // A list of whole bills takes the store in `sinoutid`, a list of their lines in `sid`.
    else Object.assign(this.filter, { sinoutid: this.filter.sid, sid: '-1' })
  }

  override getDefaultFilter(): Row {
    return { cid: '-1', sid: '-1', sinoutid: '-1' }
  }

  /**
   * Leaves out the period and billtype, which the drawer doesn't set. The copy keeps pages from
   * changing the shared object.
   */
  override getDefaultConditionParam(): Row {
    return { ...saleChoices }
  }

  chooseCustomer() {
    this.openSelector('customer', { billType: false }, undefined, this.conditionparam, { did: 'did', dfullname: 'fullname', dnode: 'tnode' })
  }

  chooseCategory() {
    this.openSelector('dealerclassfiy', { billType: false, bastype: 'goods', title: '商品分类', filtertype: true, allinData: [] }, this.onGidChanged)
  }

  onGidChanged(categories: Row) {
    // The top category '00000' leaves gid and gnode empty and goes into pnode instead.
    Object.assign(this.conditionparam, categoryConditions(categories), { allinData: [] })
  }
}
