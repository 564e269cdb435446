import type { Row } from '@/base/BasePage'
import { reportedTypes } from '@/core/bills/reportedTypes'
import { ReportBase } from '../ReportBase'
import { buyChoices, buyConditions } from './buyConditions'

/** The parameters with which an opener narrows the report to one product or one supplier. */
const given = ['gid', 'gnode', 'gfullname', 'did', 'dnode', 'dfullname', 'sid', 'sfullname', 'billtypes', 'cid', 'cfullname']

const titles: Record<number, string> = { 1: '商品采购明细', 2: '供应商采购明细' }

/** The purchases of a period: all of them, those of one product, or those from one supplier. */
export class BuyReportHistory extends ReportBase {
  override title = '采购明细'
  override pagetype = '报表'
  override pageId = 'buy_detail'
  override dateRangeType = 'thisMonth'
  override groupEnable = true
  override readonly resetKeepsRest = true
  override sorts = { sortS: { text: '数量', field: 'qty' }, sortJ: { text: '金额', field: 'taxedmoney' } }
  readonly billtypes = reportedTypes.purchases
  type: unknown = 0
  override conditionparam: Row = { ...buyConditions, allinData: [] }

  override getParam() {
    this.type = this._request_params.type || 0
    if (!this.type) this.pageId = 'buy_history'
    // The type only counts as a number: other openers mean something else by the texts "1" and "2".
    const title = typeof this.type === 'number' && titles[this.type]
    if (title) {
      this.title = title
      for (const field of given) this.conditionparam[field] = this._request_params[field]
    }
    super.getParam()
    this.reportparam.orders = 'taxedmoney desc'
  }

  override getDefaultConditionParam(): Row {
    return { ...buyChoices, allinData: [] }
  }

  /** The selector gets its last tree back, so that it shows what was ticked before. */
  chooseSupplier() {
    const { allinData } = this.conditionparam
    this.openSelector('dealerclassfiy', { billType: false, bastype: 'supplier', title: '供应商分类', filtertype: true, allinData }, undefined,
      this.conditionparam, { did: 'parentid', dfullname: 'parentfullname', dnode: 'parenttnode', allinData: 'allinData' })
  }
}
