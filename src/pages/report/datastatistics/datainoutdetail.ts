import type { Row } from '@/base/BasePage'
import { DateRangePresets } from '@/core/DateRangePresets'
import { firstPage } from '@/services/paging'
import { MovementList } from '../MovementList'

/** What went into and out of the stores in a period that another page names. */
export class DataInOutDetail extends MovementList {
  override title = '出入库对账'
  override dateRangeType = 2
  override reportparam: Row = firstPage({ pagerow: 12 })
  override conditionparam: Row = {
    ...DateRangePresets.getDateRange('monthToDate'), reconciliationtype: '0', sfullname: '', gfullname: '', dealsfullname: '', ifred: false,
    sid: '', cid: '', gid: '', gnode: '', billtypes: '', keywords: '',
  }

  /** Statistics pass the days in a record of their own. */
  override getParam() {
    super.getParam()
    for (const days of [this._request_params.datasource, this._request_params]) {
      if (days?.begindate && days.enddate) Object.assign(this.conditionparam, { beginmodifydate: days.begindate, endmodifydate: days.enddate })
    }
  }
}
