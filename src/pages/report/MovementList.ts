/*
 * Queries stock movements by period, goods category and two drawer choices. The choices wait in
 * `filter` until the drawer is confirmed or left; `takeFilter` then turns them into `sid` and
 * `cid`. Replies pass through `movementsOnly` before the base class takes the totals and marks the
 * day groups.
 */
import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { DateRangePresets } from '@/core/DateRangePresets'
import { ALL_GOODS } from '@/core/categoryConditions'
import { BusinessList } from './BusinessList'
import { conditionOf } from './ReportBase'
import { movementsOnly } from './stockMovements'

/** Stock movements: goods that went into and out of the stores. The list stands on the business tab and on a page of its own. */
export class MovementList extends BusinessList {
  override pageId = 'stock_status_detail'
  override periodFields: [string, string] = ['beginmodifydate', 'endmodifydate']
  override readonly closeConfirms = true
  override summary: Row = { qty: 0, inqty: 0, outqty: 0 }
  override filter: Row = this.getDefaultFilter()
  override conditionparam: Row = {
    ...DateRangePresets.getDateRange(this.dateRangeType), gid: '', gnode: '', gfullname: '', sid: '-1', cid: '-1', billtypes: '-1',
    keywords: '', reconciliationtype: '0', ifred: false, sfullname: '', dealsfullname: '',
  }

  override dataHandler(reply: ListReply, sent: ListQuery) {
    return super.dataHandler(movementsOnly(reply), sent)
  }

  override getDefaultFilter(): Row {
    return { filterstock: '-1', filterhandling: '-1' }
  }

  /**
   * A reset merges these into the conditions, as `resetKeepsRest` is true. Fields not named here,
   * such as the period and `keywords`, keep their values.
   */
  override getDefaultConditionParam(): Row {
    return { gid: '', gnode: '', gfullname: '', sid: undefined, cid: '', billtypes: '-1' }
  }

  /**
   * A choice of '-1' leaves `sid` undefined and `cid` empty, the same values that a reset gives.
   * Other codes go through unchanged.
   */
  override takeFilter() {
    const { filterstock, filterhandling } = this.filter
    Object.assign(this.conditionparam, { sid: conditionOf(filterstock, undefined), cid: conditionOf(filterhandling, '') })
    if (this.conditionparam.gnode === ALL_GOODS) Object.assign(this.conditionparam, { gid: '', gnode: '', gfullname: '' })
  }

  chooseCategory() {
    this.openSelector('dealerclassfiy', { billType: false, bastype: 'goods', title: '商品分类' }, undefined, this.conditionparam, {
      gid: 'parentid', gnode: 'parenttnode', gfullname: 'parentfullname',
    })
  }
}
