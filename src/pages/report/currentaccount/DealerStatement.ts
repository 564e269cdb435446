import type { Row } from '@/base/BasePage'
import type { ListQuery, ListReply } from '@/base/ListStore'
import { WholeList } from '@/base/WholeList'
import { billKind } from '@/core/bills/billKinds'
import { BillType } from '@/core/bills/BillType'
import { analyzeService, type BillGoods } from '@/services/analyzeService'
import { ReportBase } from '../ReportBase'

export interface StatementRow {
  billdate: string
  billcode: string
  billname: string
  billtype: number
  billid: number
  cfullname?: string
  /** What stands on the bill is unfolded. */
  infoShow?: boolean
  goodsinfo?: WholeList<BillGoods>
}

/** What a statement calls its figures, and where they stand. */
interface StatementSide {
  type: 0 | 1
  /** Balance before the period, in the row that heads each page of the reply. */
  before: string
  raised: string
  settled: string
  balance: string
  /** The page of a new receipt or payment. */
  pay: string
}

const settlements = [BillType.CustomerPayment, BillType.SupplierPayment].map(String)

/** The bills of one customer or supplier in a period, with what is owed after each. `DealerStatement.vue` draws it. */
export abstract class DealerStatement extends ReportBase<StatementRow> {
  override dateRangeType = 'thisMonth'
  override groupEnable = true
  override readonly bothDates = true
  abstract readonly side: StatementSide
  did: unknown = 0
  dfullname = ''
  /** The opening balance; none while it is on its way. */
  prevData: Row | null = null

  override getParam() {
    this.conditionparam = { billtype: this.billType }
    super.getParam()
    const { did, dfullname = '' } = this._request_params
    this.conditionparam.did = did
    Object.assign(this, { did, dfullname })
  }

  override doQuery() {
    this.prevData = null
    super.doQuery()
  }

  override dataHandler(reply: ListReply<StatementRow>, sent: ListQuery) {
    const [before, ...rows] = reply.datasource ?? []
    if (before) this.prevData = before
    return super.dataHandler({ ...reply, datasource: reply.datasource && rows }, sent)
  }

  hasGoods({ billtype }: StatementRow): boolean {
    return !settlements.includes(String(billtype))
  }

  onClickGoods(row: StatementRow) {
    row.infoShow = !row.infoShow
    if (!row.infoShow) return
    const { billcode, billid } = row
    row.goodsinfo ??= new WholeList(() => analyzeService.getGoodsByBillid({ billcode, billid, type: this.side.type }))
    void row.goodsinfo.load()
  }

  /** Quantities and amounts of returns are negative. */
  signOf({ billtype }: StatementRow): 1 | -1 {
    return billKind(billtype)?.sign ?? 1
  }

  pay() {
    this.openView(this.side.pay, { isGotoPay: true, did: this.did, dfullname: this.dfullname })
  }
}
