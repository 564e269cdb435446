/*
 * Sets up StockLimits for alarm rows, which add a quantity and an alarm text to the watched goods,
 * and supplies the conditions the query starts with.
 */
import type { Row } from '@/base/BasePage'
import { StockLimits, type WatchedGoods } from './StockLimits'

interface StockAlarmRow extends WatchedGoods {
  qty: number
  alarmdesc: string
}

/** Products whose stock is above or below its limits. */
export class StockAlarmQuery extends StockLimits<StockAlarmRow> {
  override title = '库存预警查询'
  override pageId = 'stock_alarm'

  override getDefaultConditionParam(): Row {
    // `alarm_type` and `alarmtype` are separate keys and both start at '-1'.
    return {
      sid: '-1', sfullname: '全部仓库', gfullname: '', pageid: 'stock_alarm', billtype: '2516', alarm_type: '-1', stockselect_radio: 'on',
      brandname: '', alarmtype: '-1', pagetype: 'erp', usedeal1: 0, usedeal2: 0, usedeal3: 0, dealsfullname: '', deal1id: '', deal2id: '', keywords: '',
    }
  }
}
