import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { numberOf, sumOf } from '@/core/decimals'
import { ReportBase } from './ReportBase'
import { variantName } from './stockquery'

interface StockDistributionRow {
  sfullname: string
  soutid: number
  gid: number
  gfullname: string
  /** Not every reply names the variants. */
  d1fullname?: string
  d2fullname?: string
  deal1id?: number
  deal2id?: number
  realqty: number
  costprice: number | string
  costmoney: number | string
}

/** How the stock of one product, or of one variant, is spread over the stores. */
export class StockReportData extends ReportBase<StockDistributionRow> {
  override title = '库存分布'
  override pageId = 'stock_allstatus'
  /** The product as the opener's list showed it. */
  good: Row = { fullname: '', gcode: '', realqty: 0, costmoney: 0 }
  override conditionparam: Row = {
    sfullname: '', gfullname: '', gid: '', sid: '', gnode: '', brandid: '', keywords: '',
    shownotused: 'false', showstop: 0, billtype: '2503', showstopstatus: '0',
  }

  override getParam() {
    const { gid, gfullname, sid, sfullname } = this._request_params
    Object.assign(this.conditionparam, { pageid: this.pageId, gid, gfullname, sid, sfullname })
    this.good = { ...this.good, ...this._request_params, fullname: variantName(this._request_params) }
  }

  /** The server answers with all variants of the product: only the opener's variant stays. */
  override dataHandler(reply: ListReply<StockDistributionRow>, sent: ListQuery) {
    const isShown = (row: StockDistributionRow) => ([['deal1id', 'd1fullname'], ['deal2id', 'd2fullname']] as const).every(([id, name]) => {
      // Stock without a colour has a name for that, but no id.
      if (row[name] && this.good[name]) return row[name] === this.good[name]
      const wanted = numberOf(this.good[id])
      return !wanted || [0, wanted].includes(numberOf(row[id]))
    })
    return super.dataHandler({ ...reply, datasource: reply.datasource?.filter(isShown) }, sent)
  }

  /** Passes on colour and size, which not every row has. */
  adjust(row: StockDistributionRow) {
    const { d1fullname, d2fullname } = this.good
    this.openView('stockadjust', { d1fullname, d2fullname, ...row })
  }

  /** The stock of all stores together. Once something was adjusted here, it differs from what the opener's list showed. */
  get total(): Row {
    const { datasource, loadingstatus, good } = this
    if (!datasource.length || loadingstatus !== 'noMore') return good
    return { realqty: sumOf(datasource, 'realqty'), costmoney: Number.isNaN(Number(good.costmoney)) ? good.costmoney : sumOf(datasource, 'costmoney') }
  }
}
