import type { Row } from '@/base/BasePage'
import { DateRangePresets } from '@/core/DateRangePresets'
import { firstPage } from '@/services/paging'
import { MovementList } from '../MovementList'

/** The stock movements of a period that the opener passes. */
export class DataInOutDetail extends MovementList {
  override title = '出入库对账'
  override dateRangeType = 2
  override reportparam: Row = firstPage({ pagerow: 12 })
  override conditionparam: Row = {
    ...DateRangePresets.getDateRange('monthToDate'), reconciliationtype: '0', sfullname: '', gfullname: '', dealsfullname: '', ifred: false,
    sid: '', cid: '', gid: '', gnode: '', billtypes: '', keywords: '',
  }

  /** Statistics pass the days in `datasource`, other pages pass them directly. */
  override getParam() {
    super.getParam()
    for (const days of [this._request_params.datasource, this._request_params]) {
      if (days?.begindate && days.enddate) Object.assign(this.conditionparam, { beginmodifydate: days.begindate, endmodifydate: days.enddate })
    }
  }
}
