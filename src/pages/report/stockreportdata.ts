import type { Row } from '@/base/BasePage'
import { sumOf } from '@/core/decimals'
import { ReportBase } from './ReportBase'

interface StockDistributionRow {
  sfullname: string
  soutid: number
  gid: number
  gfullname: string
  realqty: number
  costprice: number | string
  costmoney: number | string
}

/** How the stock of one goods is spread over the stores. */
export class StockReportData extends ReportBase<StockDistributionRow> {
  override title = '库存分布'
  override pageId = 'stock_allstatus'
  /** The goods, as the list before showed it. */
  good: Row = { fullname: '', gcode: '', realqty: 0, costmoney: 0 }
  override conditionparam: Row = {
    sfullname: '', gfullname: '', gid: '', sid: '', gnode: '', brandid: '', keywords: '',
    shownotused: 'false', showstop: 0, billtype: '2503', showstopstatus: '0',
  }

  override getParam() {
    const { gid, gfullname, sid, sfullname, d1fullname, d2fullname } = this._request_params
    Object.assign(this.conditionparam, { pageid: this.pageId, gid, gfullname, sid, sfullname })
    this.good = { ...this.good, ...this._request_params, fullname: [gfullname, d1fullname, d2fullname].filter(Boolean).join(' - ') }
  }

  /** What all stores have together: less or more than the list before showed, once something was adjusted here. */
  get total(): Row {
    const { datasource, loadingstatus, good } = this
    if (!datasource.length || loadingstatus !== 'noMore') return good
    return { realqty: sumOf(datasource, 'realqty'), costmoney: Number.isNaN(Number(good.costmoney)) ? good.costmoney : sumOf(datasource, 'costmoney') }
  }
}
