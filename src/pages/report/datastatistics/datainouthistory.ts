/*
 * Lists the movements of one product and works out the net gain of a row. The product and store
 * come from the opener. Resetting the filter widens the store to all but keeps the product.
 */
import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { DateRangePresets } from '@/core/DateRangePresets'
import { difference } from '@/core/decimals'
import { firstPage } from '@/services/paging'
import { ReportBase } from '../ReportBase'
import { movementsOnly } from '../stockMovements'

/** The stock movements of one product, bill by bill, with the stock after each. */
export class DataInOutHistory extends ReportBase {
  override title = '出入库对账'
  override pageId = 'stock_status_detail'
  override groupEnable = true
  override periodFields: [string, string] = ['beginmodifydate', 'endmodifydate']
  override readonly resetKeepsRest = true
  override readonly closeConfirms = true
  override filter: Row = this.getDefaultFilter()
  override reportparam: Row = firstPage({ pagerow: 12 })
  override conditionparam: Row = {
    ...DateRangePresets.getDateRange('monthToDate'), reconciliationtype: '0', sfullname: '', gfullname: '', dealsfullname: '', ifred: false,
    sid: '', gid: '', cid: '', keywords: '', billtypes: '',
  }

  override getDefaultFilter(): Row {
    // The filter marks all stores with "-1", while the query below uses an empty `sid`.
    return { sid: '-1' }
  }

  override getDefaultConditionParam(): Row {
    return { sid: '' }
  }

  override dataHandler(reply: ListReply, sent: ListQuery) {
    // The inherited handler gets only what `movementsOnly` returns, so the order of these calls
    // matters.
    return super.dataHandler(movementsOnly(reply), sent)
  }

  /** How much more went in than out. */
  gain({ inqty, outqty }: Row): number {
    // Plain subtraction would give -0.19999999999999998 for 0.1 in and 0.3 out; this gives -0.2.
    return difference(inqty, outqty)
  }
}
